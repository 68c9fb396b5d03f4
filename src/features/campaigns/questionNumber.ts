/** Formats the number of a question with a Chinese numeral, or with digits above ten. */
export const formatQuestionNumber = (number: number) => '一二三四五六七八九十'[number - 1] ?? String(number)
