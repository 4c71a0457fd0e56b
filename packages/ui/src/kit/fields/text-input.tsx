import { classList } from "#ui/kit/theme/class-list.ts";
import { FieldInput, type FieldInputProps } from "./field-input.tsx";

export const INPUT_SIZES = {
  md: "input-md",
  code: "input-code",
  lg: "input-lg",
  codeLg: "input-codeLg",
  amount: "input-amount",
};

export const INPUT_SHAPES = {
  field: "input-field",
  /** As wide as its content or column. */
  gridCell: "",
  /** Joined to a box on its left. */
  prefixed: "input-prefixed",
  /** Joined to a box on its right. */
  suffixed: "input-suffixed",
};

interface InputLook {
  inputSize?: keyof typeof INPUT_SIZES;
  shape?: keyof typeof INPUT_SHAPES;
  invalid?: boolean;
  /** For codes and numbers that are compared letter by letter. */
  mono?: boolean;
}

/** The same look for other elements that are drawn as inputs. */
export function textInputClass({ inputSize = "md", shape = "field", invalid, mono }: InputLook = {}): string {
  return classList(
    "field-box",
    INPUT_SIZES[inputSize],
    INPUT_SHAPES[shape],
    invalid && "is-wrong",
    mono && "input-mono",
  );
}

export interface TextInputProps extends FieldInputProps, InputLook {}

export function TextInput({ inputSize, shape, invalid, mono, className, ...rest }: TextInputProps) {
  return (
    <FieldInput
      code={mono}
      {...rest}
      aria-invalid={invalid || rest["aria-invalid"]}
      className={classList(textInputClass({ inputSize, shape, mono }), className)}
    />
  );
}
