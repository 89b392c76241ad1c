import { GameManager } from "../../services";

/** One side of a control's rectangle, in pixels, for the parent's width (x, width) or height (y, height). */
export type FrameExpression = (parentSize: number) => number;

const TOKEN = /\s*(\$tempFields\.[A-Za-z_]\w*|MAX\b|MIN\b|\d+%|\d+(?:\.\d+)?(?![\w.%])|[-+*/(),])/y;

const compiled = new Map<string, FrameExpression>();

/**
 * Compiles the text of a frame entry: numbers, whole percentages of the parent's size, temporary fields,
 * + - * /, parentheses, MAX and MIN. Any other text throws, naming the character where it goes wrong.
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
    this.advance();
    const result = this.sum();
    if (this.token) this.fail();
    return result;
  }

  private sum(): FrameExpression {
    let left = this.product();
    while (this.token === "+" || this.token === "-") {
      const [first, sign] = [left, this.take() === "+" ? 1 : -1];
      const second = this.product();
      left = (size) => first(size) + sign * second(size);
    }
    return left;
  }

  private product(): FrameExpression {
    let left = this.factor();
    while (this.token === "*" || this.token === "/") {
      const [first, isProduct] = [left, this.take() === "*"];
      const second = this.factor();
      left = isProduct ? (size) => first(size) * second(size) : (size) => first(size) / second(size);
    }
    return left;
  }

  private factor(): FrameExpression {
    const token = this.take();
    if (token === "-") {
      const operand = this.factor();
      return (size) => -operand(size);
    }
    if (token === "(") {
      const inner = this.sum();
      this.expect(")");
      return inner;
    }
    if (token === "MAX" || token === "MIN") return this.call(token === "MAX" ? Math.max : Math.min);
    if (token.startsWith("$")) return temporaryField(token.slice("$tempFields.".length));
    const number = Number.parseFloat(token);
    if (Number.isNaN(number)) this.fail();
    return token.endsWith("%") ? (size) => (number / 100) * size : () => number;
  }

  private call(choose: (a: number, b: number) => number): FrameExpression {
    this.expect("(");
    const first = this.sum();
    this.expect(",");
    const second = this.sum();
    this.expect(")");
    return (size) => choose(first(size), second(size));
  }

  private expect(token: string): void {
    if (this.take() !== token) this.fail();
  }

  private take(): string {
    const { token } = this;
    this.advance();
    return token;
  }

  private advance(): void {
    TOKEN.lastIndex = this.position;
    const match = TOKEN.exec(this.text);
    if (!match && this.text.slice(this.position).trim()) this.fail();
    this.token = match?.[1] ?? "";
    this.position = match ? TOKEN.lastIndex : this.text.length;
  }

  private fail(): never {
    throw new Error(`frame expression "${this.text}" cannot be read near character ${this.position + 1}`);
  }
}

/** The current value of a temporary field; one that holds no number counts as 0. */
function temporaryField(name: string): FrameExpression {
  return () => Number((GameManager.tempFields as unknown as Record<string, unknown>)[name]) || 0;
}
