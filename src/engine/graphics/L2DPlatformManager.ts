const BYTE_ORDER_MARK = [239, 187, 191];

/** What a Live2D library that the page has loaded calls back. */
export class L2DPlatformManager {
  /** Reads JSON whose bytes are one character each. */
  jsonParseFromBytes(data: ArrayBuffer | Uint8Array): unknown {
    const bytes = new Uint8Array(data);
    const isMarked = BYTE_ORDER_MARK.every((byte, place) => bytes[place] === byte);
    let text = "";
    for (const byte of isMarked ? bytes.subarray(BYTE_ORDER_MARK.length) : bytes)
      text += String.fromCharCode(byte);
    return JSON.parse(text);
  }

  log(text: string): void {
    console.log(text);
  }
}
