/*
 * Pins the HTML that shows the given words in red. The function finds them regardless of case,
 * joins matches that overlap, cuts the text to excerpts around them and escapes it. Without a
 * match, the whole text comes back, only escaped.
 */
import { expect, test } from 'vitest'
import { markSensitiveWords } from '@/utils/sensitive'

/**
 * The quotes and spaces must be exactly those of the function, because the test compares the HTML
 * as a string.
 */
const inRed = (word: string) => `<span style='color:red'>${word}</span>`
const filler = (length: number) => 'x'.repeat(length)

/**
 * `markSensitiveWords` shows ten characters before and after each word. If at most ten characters would be left out
 * between two excerpts, it shows these as well.
 */
test.each([
  {
    case: 'an excerpt around the word in a long text',
    text: `${filler(50)}Bad${filler(50)}`,
    words: ['bad'],
    html: `...${filler(10)}${inRed('Bad')}${filler(10)}...`,
  },
  {
    case: 'one excerpt for words that are up to 30 characters apart',
    text: `bad${filler(30)}ugly`,
    words: ['ugly', 'bad'],
    html: `${inRed('bad')}${filler(30)}${inRed('ugly')}`,
  },
  {
    case: 'two excerpts for words that are further apart',
    text: `bad${filler(31)}ugly`,
    words: ['bad', 'ugly'],
    html: `${inRed('bad')}${filler(10)}...<br><br>...${filler(10)}${inRed('ugly')}`,
  },
  {
    case: 'the longer word if one contains the other',
    text: 'a badly b',
    words: ['bad', 'badly'],
    html: `a ${inRed('badly')} b`,
  },
  {
    case: 'a word only once if it is listed twice',
    text: 'a bad b',
    words: ['bad', 'BAD'],
    html: `a ${inRed('bad')} b`,
  },
  { case: 'overlapping words as one', text: 'abcd', words: ['abc', 'bcd'], html: inRed('abcd') },
  { case: 'HTML as text', text: '<b> bad', words: ['bad'], html: `&lt;b&gt; ${inRed('bad')}` },
  {
    case: 'a word with a sign that is special in regular expressions',
    text: 'a+b',
    words: ['a+b'],
    html: inRed('a+b'),
  },
  { case: 'nothing in red for an empty word', text: 'fine', words: [''], html: 'fine' },
  { case: 'a word that contains a line break in the text', text: 'ba\r\nd', words: ['bad'], html: inRed('bad') },
  {
    case: 'the whole text if it contains none of the words',
    text: '<i>"fine"</i>',
    words: ['bad'],
    html: '&lt;i&gt;&quot;fine&quot;&lt;/i&gt;',
  },
  { case: 'the whole text if there are no words', text: "it's\r\nfine", words: [], html: 'it&#39;s\r\nfine' },
])('markSensitiveWords shows $case', ({ text, words, html }) => {
  // Of the 30 characters between bad and ugly, each excerpt shows ten, which leaves ten, so they
  // are shown too. With 31, eleven are left, and the text is split. The order of the list of words
  // doesn't matter. A line break inside a match is dropped, but it stays if there are no words.
  expect(markSensitiveWords(text, words)).toBe(html)
})
