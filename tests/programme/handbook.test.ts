/** The handbook for class officers. The staff write it as HTML, and the app shows it as plain text. */

import { expect, test } from 'vitest'
import { splitIntoSections } from '@/pages/zarvic/handbook/handbook'

test('a handbook without headings has one section', () => {
  expect(splitIntoSections('<p>你好</p>')).toMatchObject([{ title: '手册正文', text: '你好' }])
})

test.each([
  { html: '&#x41;', text: 'A' },
  { html: '&amp;lt;', text: '&lt;' }, // Decoding this twice would result in `<`.
  { html: '&#1114112;', text: '&#1114112;' }, // There is no character with this number.
])('the HTML entity $html becomes "$text"', ({ html, text }) => {
  expect(splitIntoSections(html)).toMatchObject([{ text }])
})

test('the cells of a table are separated', () => {
  const table = '<table><tr><td>9</td><td>20</td></tr><tr><td>10</td><td>30</td></tr></table>'
  expect(splitIntoSections(table)).toMatchObject([{ text: '9 20\n10 30' }])
})

test('each heading starts a section, in which links and lists become plain text', () => {
  const introduction = '前言<script>x</script>'
  const chapter = '<H2>一</H2><li><a href="https://a.cn">看</a></li>'
  const emptyHeading = '<h3></h3>'
  expect(splitIntoSections(introduction + chapter + emptyHeading)).toMatchObject([
    { title: '使用说明', text: '前言' },
    { title: '一', text: '• 看（https://a.cn）' },
  ])
})
