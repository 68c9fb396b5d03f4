/** People's names as they are written on identity cards, for example 王芳, 买买提·艾力 or Anna Maria Smith. */

export const MAX_NAME_LENGTH = 30

/** Words of letters, separated by single spaces or dots. */
const VALID_NAME = /^\p{L}[\p{L}\p{M}]*(?:[· ]\p{L}[\p{L}\p{M}]*)*$/u

/** Removes needless spaces, and replaces the various dots that keyboards offer by the one that identity cards use. */
export const normalizeName = (text: string) =>
  text
    .trim()
    .replace(/\s+/g, ' ')
    .replace(/(\p{Script=Han}) (?=\p{Script=Han})/gu, '$1') // removes spaces between Chinese characters
    .replace(/ ?[·•‧・･⋅∙.。] ?/g, '·')

/** Returns the message for an invalid name. An empty name is valid. */
export function getNameError(text: string): string | undefined {
  const name = normalizeName(text)
  if ([...name].length > MAX_NAME_LENGTH) return `姓名最多${MAX_NAME_LENGTH}个字`
  if (name && !VALID_NAME.test(name)) return '姓名只能填写文字、空格和“·”'
}
