/** Links to web pages. `parseWebLink` explains their parameters. */

import { expect, test } from 'vitest'
import type { Query } from '@/navigation'
import { getWebQuery, parseWebLink } from '@/pages/grow/webView/webLink'

/**
 * The id is a text, as it is in the query of a link.
 */
const ID = '7'

/** Tells a web page who the user is. Most web pages get this token instead of the login token. */
const EXCHANGED_TOKEN = 'exchanged'
const LOGIN_TOKEN = 'login'

/**
 * Both tests below run through these rows. With `isAudio` 'false', the path moves below
 * `/pages/home`: `/pages/a/B` becomes `/pages/home/a/B`. The lottery shows that a moved path
 * doesn't have to be on the main site.
 */
const LINKS: Array<{ linkTo: string; query: Query; expectedLink: object; expectedWebQuery: object }> = [
  {
    linkTo: 'a campaign',
    query: { linkUrl: '/pages/a/B', isAudio: 'true' },
    expectedLink: { path: '/pages/a/B', isOnMainSite: false },
    expectedWebQuery: { activityId: ID, token: EXCHANGED_TOKEN },
  },
  {
    linkTo: 'a campaign on the main site',
    query: { linkUrl: '/pages/a/B', isAudio: 'false' },
    expectedLink: { path: '/pages/home/a/B', isOnMainSite: true },
    expectedWebQuery: { activityId: ID, token: EXCHANGED_TOKEN },
  },
  {
    linkTo: 'a live lesson, which is on the main site in any case',
    query: { linkUrl: '/pages/home/live/Live', isAudio: 'true' },
    expectedLink: { path: '/pages/home/live/Live', isOnMainSite: true },
    expectedWebQuery: { id: ID, token: EXCHANGED_TOKEN },
  },
  {
    linkTo: 'the lottery, which is never on the main site, and gets the login token',
    query: { linkUrl: '/pages/newDayActivity/NewDayActivity', isAudio: 'false' },
    expectedLink: { path: '/pages/home/newDayActivity/NewDayActivity', isOnMainSite: false },
    expectedWebQuery: { activityId: ID, token: LOGIN_TOKEN },
  },
  {
    linkTo: 'the lantern quiz, which gets the login token',
    query: { linkUrl: '/pages/grow/lanternFestival/LanternFestival', isAudio: 'true' },
    expectedLink: { path: '/pages/grow/lanternFestival/LanternFestival', isOnMainSite: false },
    expectedWebQuery: { activityId: ID, token: LOGIN_TOKEN },
  },
]

test.each(LINKS)(
  'the app opens the right web page with the right query for a link to $linkTo',
  ({ query, expectedLink, expectedWebQuery }) => {
    const link = parseWebLink({ id: ID, ...query })
    // `toMatchObject` ignores other fields of the link, such as `sharePath`, which has its own
    // test.
    expect(link).toMatchObject(expectedLink)
    // Both tokens are passed in, and the link decides which one is used. `toEqual` compares the
    // whole query, so a second id or token under another name would fail.
    expect(getWebQuery(link, EXCHANGED_TOKEN, LOGIN_TOKEN)).toEqual({ ...expectedWebQuery, isApp: 1 })
  },
)

test.each(LINKS)('what the user shares contains the original `linkUrl` of a link to $linkTo', ({ query }) => {
  const { sharePath } = parseWebLink({ id: ID, type: '2', ...query })
  // The shared path carries neither the rewritten path nor `isAudio`. For the campaign on the main
  // site it ends with `/pages/a/B`, although the app itself opens `/pages/home/a/B`.
  expect(sharePath).toBe(`/pages/profile/activityShare/ActivityShare?activityId=${ID}&type=2&linkUrl=${query.linkUrl}`)
})
