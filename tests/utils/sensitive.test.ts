import { expect, test } from 'vitest'
import { sensitiveContent } from '@/utils/sensitive'

const inRed = (word: string) => `<span style='color:red'>${word}</span>`
const repeatDots = (count: number) => '.'.repeat(count)

/** `sensitiveContent` shows ten characters before and after each word. */
test.each([
  {
    case: 'an excerpt around the word in a long text',
    text: `${repeatDots(50)}Bad${repeatDots(47)}`,
    words: ['bad'],
    html: `...${repeatDots(10)}${inRed('Bad')}${repeatDots(10)}...`,
  },
  {
    case: 'one excerpt for words that are up to 30 characters apart',
    text: `bad${repeatDots(30)}ugly`,
    words: ['ugly', 'bad'],
    html: `${inRed('bad')}${repeatDots(30)}${inRed('ugly')}`,
  },
  {
    case: 'two excerpts for words that are further apart',
    text: `bad${repeatDots(31)}ugly`,
    words: ['bad', 'ugly'],
    html: `${inRed('bad')}${repeatDots(10)}...<br><br>...${repeatDots(10)}${inRed('ugly')}`,
  },
  { case: 'the longer of two words', text: 'a badly b', words: ['bad', 'badly', 'BAD'], html: `a ${inRed('badly')} b` },
  { case: 'overlapping words as one', text: 'abcd', words: ['abc', 'bcd'], html: inRed('abcd') },
  {
    case: 'words and texts with special characters',
    text: '<b> a+b',
    words: ['a+b', ''],
    html: `&lt;b&gt; ${inRed('a+b')}`,
  },
  { case: 'a word across a line break', text: 'ba\r\nd', words: ['bad'], html: inRed('bad') },
  {
    case: 'the whole text if it contains none of the words',
    text: '<i>"fine"</i>',
    words: ['bad'],
    html: '&lt;i&gt;&quot;fine&quot;&lt;/i&gt;',
  },
  { case: 'the whole text if there are no words', text: "it's\r\nfine", words: [], html: 'it&#39;s\r\nfine' },
])('shows $case', ({ text, words, html }) => {
  expect(sensitiveContent(text, words)).toBe(html)
})
