/** Which of the codes that the user scans lead to a page of the app. */

import { expect, test } from 'vitest'
import { parseScannedLink } from '@/pages/home/scanQRcode/scannedLinks'

const SITE = 'https://m.velmora.example'
const VIDEO_TAB = '/pages/home/swiperVideoList/SwiperVideoList'

// A link without a query gives `{}`, which differs from the undefined of a rejected link.
test.each([
  {
    link: 'a page with a query',
    text: `${SITE}${VIDEO_TAB}?promoteId=34&vId=12`,
    query: { promoteId: '34', vId: '12' },
  },
  { link: 'a page without a query', text: `${SITE}/pages/mine/mine`, query: {} },
])('a scanned link to $link is accepted', ({ text, query }) => {
  expect(parseScannedLink(text, SITE)?.query).toEqual(query)
})

test.each([
  { content: 'a page that does not exist', text: `${SITE}/pages/nowhere/Nowhere` },
  { content: 'a site whose name starts with that of the app', text: `${SITE}.theirs.example${VIDEO_TAB}` },
  { content: "another site after the app's address as the user name", text: `${SITE}@theirs.example${VIDEO_TAB}` },
  {
    content: "another site with the app's address in its query",
    text: `https://theirs.example/?to=${SITE}${VIDEO_TAB}`,
  },
  { content: 'a link after other text', text: `看看 ${SITE}${VIDEO_TAB}` },
  { content: 'an empty text', text: '' },
])('a scanned code with $content is rejected', ({ text }) => {
  expect(parseScannedLink(text, SITE)).toBeUndefined()
})
