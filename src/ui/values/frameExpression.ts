import { GameManager } from "../../services";

/**
 * Function that computes x, y, width or height of a control in pixels. `parentSize` is the parent's size along the same
 * axis.
 */
export type FrameExpression = (parentSize: number) => number;

const TOKEN = /\s*(\$tempFields\.[A-Za-z_]\w*|MAX\b|MIN\b|\d+%|\d+(?:\.\d+)?(?![\w.%])|[-+*/(),])/y;

const compiled = new Map<string, FrameExpression>();

/**
 * Compiles an expression from the `frame` of a descriptor, such as "50% - 10". It can contain numbers, whole
 * percentages of the parent's size, temporary fields (`$tempFields.name`), + - * /, parentheses, MAX and MIN. Throws
 * for any other text.
 */
export function compileFrameExpression(text: string): FrameExpression {
  let expression = compiled.get(text);
  if (!expression) {
    expression = new FrameExpressionParser(text).parse();
    compiled.set(text, expression);
  }
  return expression;
}

class FrameExpressionParser {
  private position = 0;
  private token = "";

  constructor(private readonly text: string) {}

  parse(): FrameExpression {
    this.readToken();
    const result = this.parseSum();
    if (this.token) this.fail();
    return result;
  }

  private parseSum(): FrameExpression {
    let left = this.parseProduct();
    while (this.token === "+" || this.token === "-") {
      const [first, sign] = [left, this.consumeToken() === "+" ? 1 : -1];
      const second = this.parseProduct();
      left = (size) => first(size) + sign * second(size);
    }
    return left;
  }

  private parseProduct(): FrameExpression {
    let left = this.parseFactor();
    while (this.token === "*" || this.token === "/") {
      const [first, isProduct] = [left, this.consumeToken() === "*"];
      const second = this.parseFactor();
      left = isProduct ? (size) => first(size) * second(size) : (size) => first(size) / second(size);
    }
    return left;
  }

  private parseFactor(): FrameExpression {
    const token = this.consumeToken();
    if (token === "-") {
      const operand = this.parseFactor();
      return (size) => -operand(size);
    }
    if (token === "(") {
      const inner = this.parseSum();
      this.expectToken(")");
      return inner;
    }
    if (token === "MAX" || token === "MIN") return this.parseCall(token === "MAX" ? Math.max : Math.min);
    if (token.startsWith("$")) return temporaryField(token.slice("$tempFields.".length));
    const number = Number.parseFloat(token);
    if (Number.isNaN(number)) this.fail();
    return token.endsWith("%") ? (size) => (number / 100) * size : () => number;
  }

  private parseCall(choose: (a: number, b: number) => number): FrameExpression {
    this.expectToken("(");
    const first = this.parseSum();
    this.expectToken(",");
    const second = this.parseSum();
    this.expectToken(")");
    return (size) => choose(first(size), second(size));
  }

  private expectToken(token: string): void {
    if (this.consumeToken() !== token) this.fail();
  }

  private consumeToken(): string {
    const { token } = this;
    this.readToken();
    return token;
  }

  private readToken(): void {
    TOKEN.lastIndex = this.position;
    const match = TOKEN.exec(this.text);
    if (!match && this.text.slice(this.position).trim()) this.fail();
    this.token = match?.[1] ?? "";
    this.position = match ? TOKEN.lastIndex : this.text.length;
  }

  private fail(): never {
    throw new Error(`frame expression "${this.text}" is invalid near character ${this.position + 1}`);
  }
}

/** Returns an expression that reads a temporary field of the game. A missing field counts as 0. */
function temporaryField(name: string): FrameExpression {
  return () => Number((GameManager.tempFields as unknown as Record<string, unknown>)[name]) || 0;
}
