const BYTE_ORDER_MARK = [239, 187, 191];

/** Functions that a Live2D library of the host page calls. */
export class L2DPlatformManager {
  /** Parses JSON in Latin-1 encoding, with one byte per character. */
  jsonParseFromBytes(data: ArrayBuffer | Uint8Array): unknown {
    const bytes = new Uint8Array(data);
    const hasByteOrderMark = BYTE_ORDER_MARK.every((byte, index) => bytes[index] === byte);
    let text = "";
    for (const byte of hasByteOrderMark ? bytes.subarray(BYTE_ORDER_MARK.length) : bytes)
      text += String.fromCharCode(byte);
    return JSON.parse(text);
  }

  log(text: string): void {
    console.log(text);
  }
}
