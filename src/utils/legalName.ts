/** Names as they stand on identity cards, for every form that goes with one: 王芳, 买买提·艾力, Anna Maria Smith. */

export const LONGEST_NAME = 30
const NAME = /^\p{L}[\p{L}\p{M}]*(?:[· ]\p{L}[\p{L}\p{M}]*)*$/u

/** Blanks around it and between Chinese characters go, and any of the dots that keyboards offer becomes the one that the cards have. */
export const tidyName = (text: string) =>
  text
    .trim()
    .replace(/\s+/g, ' ')
    .replace(/(\p{Script=Han}) (?=\p{Script=Han})/gu, '$1')
    .replace(/ ?[·•‧・･⋅∙.。] ?/g, '·')

/** What is wrong with a name; nothing is ever dropped from it in silence. */
export function faultOfName(text: string): string | undefined {
  const name = tidyName(text)
  if ([...name].length > LONGEST_NAME) return `姓名最多${LONGEST_NAME}个字`
  if (name && !NAME.test(name)) return '姓名只能填写文字、空格和“·”'
}
