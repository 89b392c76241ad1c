/*
 * Maps one boolean setting to two option buttons. The "on" button passes the caller's formulas
 * through, while the "off" button negates both the value it reads and the value it writes. With a
 * setting of true, "off" starts unselected and "on" selected.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { formulaWithParam } from "./formulaWithParam";

interface OptionButtonSetParams {
  offLabel: LocalizableText;
  onLabel: LocalizableText;
  offAction?: ActionRecord;
  onAction?: ActionRecord;
  group?: string;
  read: Formula;
  write: Formula;
}

/** Two option buttons, "off" and "on", for one setting. */
export function Template_OptionButtonSet(): UIDescriptor {
  // Both buttons get the same group, so selecting one turns the other off. Since each button
  // writes at every update, this is what makes both store the same value: a selected "off" writes
  // `!true`, and an unselected "on" writes false as well.
  const group = ({ group }: OptionButtonSetParams) => group;
  return {
    type: "ui.StackLayout",
    sizeToFit: true,
    controls: [
      {
        type: "ui.OptionButton",
        params: {
          label: ({ offLabel }: OptionButtonSetParams) => offLabel,
          action: ({ offAction }: OptionButtonSetParams) => offAction,
          group,
          read: formulaWithParam(
            ({ read }: OptionButtonSetParams) => read,
            (diamond, read) => !read.exec(diamond),
          ),
          write: formulaWithParam(
            ({ write }: OptionButtonSetParams) => write,
            (diamond, write, _self, isOff) => write.exec(diamond, !isOff),
          ),
        },
      },
      {
        type: "ui.OptionButton",
        params: {
          label: ({ onLabel }: OptionButtonSetParams) => onLabel,
          action: ({ onAction }: OptionButtonSetParams) => onAction,
          group,
          read: ({ read }: OptionButtonSetParams) => read,
          write: ({ write }: OptionButtonSetParams) => write,
        },
      },
    ],
  };
}
