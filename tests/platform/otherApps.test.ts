/** Tests which addresses the app opens outside of itself. */

import { expect, test } from 'vitest'
import { openUrl } from '@/platform/otherApps'
import { stubNativeBridge } from '../support/nativeBridge'

test.each(['https://a.example', 'itms-apps://itunes.apple.com/app/id1'])('the phone opens the address %s', (url) => {
  const { calls } = stubNativeBridge()
  openUrl(url)
  expect(calls).toEqual([['openUrl', url]])
})

test.each([
  'javascript://%0Aalert(1)',
  ' javascript:alert(1)//https://a.example',
  'data:text/html,<script>alert(1)</script>',
  'file:///data/data',
])('the phone never opens the address %s', (url) => {
  const { calls } = stubNativeBridge()
  openUrl(url)
  // The list is empty only if no native function was called at all, not just `openUrl`.
  expect(calls).toEqual([])
})
