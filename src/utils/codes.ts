/**
 * The type of a field that contains one of the server's codes: `status: CodeOf<typeof ORDER_STATUS>`. A newer server may
 * also send other numbers.
 */
export type CodeOf<Codes> = Codes[keyof Codes] | (number & {})
