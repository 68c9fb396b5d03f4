import { describe, expect, it } from 'vitest'
import { homeworkBodyHtml, homeworkSensitiveParts, isSameHomework } from '@/utils/homework'

describe('homework', () => {
  it.each([
    ['a < b\r\nc & d', 'a &lt; b<br/>c &amp; d'],
    ['<p class="x">a\nb</p>', '<p class="x">a\nb</p>'],
    ['a<BR/>b', 'a<BR/>b'],
    ['<px>', '&lt;px&gt;'],
    [undefined, ''],
  ])('turns %j into HTML', (text, html) => expect(homeworkBodyHtml(text)).toBe(html))

  it.each([
    ['aXb', ['xb'], ['a', '[Xb]']],
    ['no b\r\nad word', ['bad', ''], ['no ', '[b\r\nad]', ' word']],
    ['xaaay', ['aa'], ['x', '[aaa]', 'y']],
    ['İbad', ['bad'], ['İ', '[bad]']],
    ['', ['bad'], []],
  ])('marks the words in %j', (text, words, runs) => {
    expect(homeworkSensitiveParts(text, words).map((run) => (run.highlight ? `[${run.text}]` : run.text))).toEqual(runs)
  })

  it.each([
    ['<p>我先听他说完，</p><p>再说 &lt;3</p>', true],
    ['我先听他说完，\r\n再说 <3 ', true],
    ['我先听他说完', false],
  ])('knows a homework again that the server keeps as %j', (stored, same) => {
    expect(isSameHomework(stored, '我先听他说完，\n再说 <3')).toBe(same)
  })
})
