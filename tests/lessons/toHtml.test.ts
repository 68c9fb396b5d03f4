/** Tests how the mock server converts the texts of its lessons, which are written in a kind of Markdown. */

import { expect, test } from 'vitest'
import { toHtml } from '../../server/database/lessons/toHtml'

test.each([
  { notation: '## 标题', html: '<h3>标题</h3>' },
  { notation: '**重点**', html: '<p><strong>重点</strong></p>' },
  { notation: '看[这里](/pages/a?id=1)。', html: '<p>看<a href="/pages/a?id=1">这里</a>。</p>' },
  { notation: '10. 第十步', html: '<ol><li>第十步</li></ol>' },
  { notation: '![sleep-1]', html: '<p><img src="http://host/static/cover/sleep-1.png" alt=""></p>' },
])('$notation becomes $html', ({ notation, html }) => {
  expect(toHtml(notation, 'http://host')).toBe(html)
})

test('successive items form one list, which ends before a list of another kind', () => {
  expect(toHtml('\n- **一**\n- 二\n1. 三\n完', '')).toBe(
    '<ul><li><strong>一</strong></li><li>二</li></ul><ol><li>三</li></ol><p>完</p>',
  )
})
