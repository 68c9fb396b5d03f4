/*
 * Pins which URLs receive the user's data, and which paths may follow the site's address.
 */
import { expect, test } from 'vitest'
import { appendUserData, buildSiteUrl } from '@/utils/origins'

const OWN_SITE = 'https://ours.example'
const TRUSTED_SITES = ['', `${OWN_SITE}/shop`] // A missing setting is an empty string, which must not match anything.
/**
 * Unencoded, the + would be read as a space and the & as a separator. An undefined value still
 * adds an empty id parameter.
 */
const USER_DATA = { tel: '+1&2', id: undefined }

test.each([
  { url: `${OWN_SITE}/a`, addedQuery: '?tel=%2B1%262&id=' },
  { url: `${OWN_SITE}/a?b=1`, addedQuery: '&tel=%2B1%262&id=' },
  { url: 'HTTPS://OURS.example:443/#/page', addedQuery: '?tel=%2B1%262&id=' },
])('appendUserData adds the user’s data to $url', ({ url, addedQuery }) => {
  expect(appendUserData(url, TRUSTED_SITES, USER_DATA)).toBe(url + addedQuery)
})

// The first two begin with the own site, yet their host belongs to theirs.example, so comparing
// prefixes isn't enough.
test.each([
  `${OWN_SITE}@theirs.example/`,
  `${OWN_SITE}.theirs.example/`,
  `https://theirs.example/?${OWN_SITE}`,
  'http://ours.example/',
  'javascript:alert(1)',
])('appendUserData adds nothing to %s, which is on no trusted site', (url) => {
  expect(appendUserData(url, TRUSTED_SITES, USER_DATA)).toBe(url)
})

test('buildSiteUrl builds a URL only from a path that stays on the site', () => {
  expect(buildSiteUrl(OWN_SITE, '/a?b=1')).toBe(`${OWN_SITE}/a?b=1`)
  // Joined to the site, this would turn ours.example into user info before another host.
  expect(buildSiteUrl(OWN_SITE, '@theirs.example/x')).toBeUndefined()
  expect(buildSiteUrl(OWN_SITE, '.theirs.example')).toBeUndefined()
  expect(buildSiteUrl(OWN_SITE, '')).toBeUndefined()
})
