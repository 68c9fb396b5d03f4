/** The links that other apps get when the user shares something, and the summaries shown with them. */

import { describe, expect, test } from 'vitest'
import { config } from '@/config'
import { buildShareUrl } from '@/services/share'
import { toLinkCard } from '@/services/share/message'

const SHARER_ID = 7

// The added parameters begin with `?` or, if the path has a query already, with `&`. The last row
// contains `://` but begins with a slash, so it must still count as a page of the app.
test.each([
  { page: 'without a query', path: '/pages/a/A', url: `${config.url}/pages/a/A?promoteId=${SHARER_ID}&isShare=1` },
  {
    page: 'with a query',
    path: '/pages/a/A?id=1',
    url: `${config.url}/pages/a/A?id=1&promoteId=${SHARER_ID}&isShare=1`,
  },
  {
    page: 'with a web address in its query',
    path: '/pages/a/A?from=https://b.example',
    url: `${config.url}/pages/a/A?from=https://b.example&promoteId=${SHARER_ID}&isShare=1`,
  },
])('the link to a page $page contains the id of the sharer', ({ path, url }) => {
  expect(buildShareUrl(path, SHARER_ID)).toBe(url)
})

test('a web address is shared as it is', () => {
  // Neither the site's address nor the id of the sharer is added, so `SHARER_ID` has no effect
  // here.
  expect(buildShareUrl('https://shop.example/x?y=1', SHARER_ID)).toBe('https://shop.example/x?y=1')
})

const LONGEST_SUMMARY = '字'.repeat(50)
const ONE_CHARACTER_LESS = '字'.repeat(49)

// An emoji such as 😀 takes two UTF-16 units, so 49 characters and the emoji have a length of 51. A
// plain cut at 50 would keep half of the emoji, and therefore the summary ends after 49.
test.each([
  { behavior: 'keeps fifty characters', content: LONGEST_SUMMARY, summary: LONGEST_SUMMARY },
  { behavior: 'cuts off what comes after fifty characters', content: `${LONGEST_SUMMARY}字`, summary: LONGEST_SUMMARY },
  {
    behavior: 'omits an emoji that would be cut in half',
    content: `${ONE_CHARACTER_LESS}😀`,
    summary: ONE_CHARACTER_LESS,
  },
])('the summary $behavior', ({ content, summary }) => {
  expect(toLinkCard({ path: '/a', content }, {}).summary).toBe(summary)
})

describe('if the `userId` of the share settings is 0', () => {
  const CURRENT_USER_ID = 3
  /** The server's second id for the sharer. */
  const CALLER_ID = 9
  // The ids 0, 9 and 3 all differ, so the link shows which of them was chosen.
  const settings = { userId: 0, callerId: CALLER_ID }

  test('the sharer is the current user', () => {
    const card = toLinkCard({ path: '/a' }, settings, CURRENT_USER_ID)
    // `callerId` is set here too, but must not be used without an `interactId`.
    expect(card.href).toBe(buildShareUrl('/a', CURRENT_USER_ID))
  })

  test('the sharer of a chat lesson is the `callerId` of the settings', () => {
    // Only chat lessons have an `interactId`.
    const card = toLinkCard({ path: '/a', interactId: 5 }, settings, CURRENT_USER_ID)
    // With an `interactId`, 9 takes precedence over the current user's 3.
    expect(card.href).toBe(buildShareUrl('/a', CALLER_ID))
  })
})
