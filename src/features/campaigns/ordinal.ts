/** A question's number: Chinese up to ten, digits beyond. */
export const ordinal = (number: number) => '一二三四五六七八九十'[number - 1] ?? String(number)
