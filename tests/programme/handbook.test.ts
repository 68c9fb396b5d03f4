import { expect, test } from 'vitest'
import { handbookSections } from '@/pages/zarvic/handbook/handbook'

test('a handbook without headings is one section, and HTML entities are decoded once', () => {
  const sections = handbookSections('<p>a&amp;lt;b&#x41;&#1114112;</p>')
  expect(sections).toMatchObject([{ title: '手册正文', text: 'a&lt;bA&#1114112;' }])
})

test('each heading of a handbook starts a section, in which links and lists become plain text', () => {
  const html = '前言<script>x</script><H2>一</H2><li><a href="https://a.cn">看</a></li><h3></h3>'
  expect(handbookSections(html)).toMatchObject([
    { title: '使用说明', text: '前言' },
    { title: '一', text: '• 看（https://a.cn）' },
  ])
})
