import { GraphicEffectType } from "./enumerations";

export interface EffectInfoRecord {
  id?: number;
  type?: number;
  name?: string;
  uniforms?: string[];
  varying?: string[];
  defines?: string[];
  functionCalls?: string[];
  functions?: string[];
}

/** A piece of shader code: its lines for each slot of the shader template. */
export class EffectInfo {
  /** Bit flag that selects the piece for a program. */
  id: number;
  type: number;
  name: string;
  uniforms: string[];
  varying: string[];
  defines: string[];
  functionCalls: string[];
  functions: string[];

  constructor(record: EffectInfoRecord = {}) {
    this.id = record.id ?? 0;
    this.type = record.type ?? GraphicEffectType.ADDON;
    this.name = record.name ?? "unknown";
    this.uniforms = record.uniforms ?? [];
    this.varying = record.varying ?? [];
    this.defines = record.defines ?? [];
    this.functionCalls = record.functionCalls ?? [];
    this.functions = record.functions ?? [];
  }
}
