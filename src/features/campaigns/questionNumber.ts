/** Returns the number of a question as a Chinese numeral, such as `三`. Numbers above ten are written in digits. */
export const formatQuestionNumber = (number: number) => '一二三四五六七八九十'[number - 1] ?? String(number)
