import { expect, test } from 'vitest'
import { config } from '@/config'
import { buildShareUrl } from '@/services/share'
import { toLinkCard } from '@/services/share/message'

/** The links that other apps get when the user shares something. */

const SHARER = 7

test.each([
  { path: '/pages/a/A', url: `${config.url}/pages/a/A?promoteId=${SHARER}&isShare=1` },
  { path: '/pages/a/A?id=1', url: `${config.url}/pages/a/A?id=1&promoteId=${SHARER}&isShare=1` },
  {
    path: '/pages/a/A?from=https://b.example',
    url: `${config.url}/pages/a/A?from=https://b.example&promoteId=${SHARER}&isShare=1`,
  },
])('the link to the page $path names the sharer', ({ path, url }) => {
  expect(buildShareUrl(path, SHARER)).toBe(url)
})

test('a web address is shared as it is', () => {
  expect(buildShareUrl('https://shop.example/x?y=1', SHARER)).toBe('https://shop.example/x?y=1')
})

const FIFTY_CHARACTERS = '字'.repeat(50)
const FORTY_NINE_CHARACTERS = '字'.repeat(49)

test.each([
  { title: 'keeps fifty characters', content: FIFTY_CHARACTERS, summary: FIFTY_CHARACTERS },
  { title: 'cuts off what comes after fifty characters', content: `${FIFTY_CHARACTERS}字`, summary: FIFTY_CHARACTERS },
  {
    title: 'omits an emoji that would be cut in half',
    content: `${FORTY_NINE_CHARACTERS}😀`,
    summary: FORTY_NINE_CHARACTERS,
  },
])('the summary $title', ({ content, summary }) => {
  expect(toLinkCard({ path: '/a', content }, {}).summary).toBe(summary)
})

test('if the share settings name no sharer, the sharer is the current user', () => {
  const CURRENT_USER = 3
  const card = toLinkCard({ path: '/a' }, { userId: 0, callerId: 9 }, CURRENT_USER)
  expect(card.href).toBe(buildShareUrl('/a', CURRENT_USER))
})

test('for interactive learning, the sharer is the caller of the share settings', () => {
  const CALLER = 9
  const card = toLinkCard({ path: '/a', interactId: 5 }, { userId: 0, callerId: CALLER }, 3)
  expect(card.href).toBe(buildShareUrl('/a', CALLER))
})
