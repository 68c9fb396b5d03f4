/** For each letter, the first Chinese character in alphabetical order whose pronunciation begins with the letter. */
const FIRST_CHARACTERS = Object.entries({
  A: '阿',
  B: '八',
  C: '嚓',
  D: '哒',
  E: '妸',
  F: '发',
  G: '旮',
  H: '哈',
  J: '讥',
  K: '咔',
  L: '垃',
  M: '痳',
  N: '拏',
  O: '噢',
  P: '妑',
  Q: '七',
  R: '呥',
  S: '扨',
  T: '它',
  W: '穵',
  X: '夕',
  Y: '丫',
  Z: '帀',
})
const { compare } = new Intl.Collator('zh-CN')

/**
 * Returns the letter with which the pronunciation of a Chinese name begins, such as `G` for 果果. For names in other
 * scripts, returns the first character.
 */
export function getFirstLetter([firstCharacter = '']: string): string | undefined {
  const isChinese = /\p{Script=Han}/u.test(firstCharacter)
  if (!isChinese) return firstCharacter
  const lettersUpToName = FIRST_CHARACTERS.filter(([, character]) => compare(character, firstCharacter) <= 0)
  return lettersUpToName.at(-1)?.[0]
}
