/*
 * Checks how homework is shown and compared, whether it is stored as plain text or as HTML.
 * `toHomeworkHtml` prepares it for display, `splitAtSensitiveWords` cuts it into parts with and
 * without highlight, and `isSameHomework` ignores differences that only come from the way of
 * storing it.
 */
import { expect, test } from 'vitest'
import { toHomeworkHtml, splitAtSensitiveWords, isSameHomework } from '@/utils/homework'

// Text without a known tag is escaped, and its line breaks become `<br/>`; HTML stays untouched.
// `<px>` starts like `<p` but is no such tag, so it is escaped.
test.each([
  { case: 'plain text', text: 'a < b\r\nc & d', html: 'a &lt; b<br/>c &amp; d' },
  { case: 'HTML', text: '<p class="x">a\nb</p>', html: '<p class="x">a\nb</p>' },
  { case: 'a tag in capital letters', text: 'a<BR/>b', html: 'a<BR/>b' },
  { case: 'text that only looks like a tag', text: '<px>', html: '&lt;px&gt;' },
  { case: 'nothing', text: undefined, html: '' },
])('toHomeworkHtml converts $case to HTML', ({ text, html }) => {
  expect(toHomeworkHtml(text)).toBe(html)
})

// In `xaaay`, `aa` is found at 1 and at 2, and the two merge into one highlight. `İ` becomes two
// characters in lower case, so positions in the lower-case text would be off by one in the
// original. The empty word must match nothing.
test.each([
  { case: 'in capital letters', text: 'aXb', words: ['xb'], parts: ['a', '[Xb]'] },
  { case: 'across a line break', text: 'no b\r\nad word', words: ['bad', ''], parts: ['no ', '[b\r\nad]', ' word'] },
  { case: 'that overlap', text: 'xaaay', words: ['aa'], parts: ['x', '[aaa]', 'y'] },
  { case: 'after a letter that is longer in lower case', text: 'İbad', words: ['bad'], parts: ['İ', '[bad]'] },
  { case: 'in an empty text', text: '', words: ['bad'], parts: [] },
])('splitAtSensitiveWords highlights sensitive words $case', ({ text, words, parts }) => {
  const markHighlight = (part: { text: string; highlight: boolean }) => (part.highlight ? `[${part.text}]` : part.text)
  expect(splitAtSensitiveWords(text, words).map(markHighlight)).toEqual(parts)
})

// Tags, entities, the kind of line break and a space at the end make no difference, but missing
// words do.
test.each([
  { case: 'is HTML', storedText: '<p>我先听他说完，</p><p>再说 &lt;3</p>', isSame: true },
  { case: 'has other line breaks', storedText: '我先听他说完，\r\n再说 <3 ', isSame: true },
  { case: 'is shorter', storedText: '我先听他说完', isSame: false },
])('isSameHomework returns $isSame if the stored text $case', ({ storedText, isSame }) => {
  expect(isSameHomework(storedText, '我先听他说完，\n再说 <3')).toBe(isSame)
})
