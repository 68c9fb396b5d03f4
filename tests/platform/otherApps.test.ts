import { expect, test } from 'vitest'
import { openUrl } from '@/platform/otherApps'
import { stubNativeBridge } from '../support/nativeBridge'

test.each(['https://a.example', 'itms-apps://itunes.apple.com/app/id1'])('opens %s', (url) => {
  const { calls } = stubNativeBridge()
  openUrl(url)
  expect(calls).toEqual([['openUrl', url]])
})

test.each([
  'javascript://%0Aalert(1)',
  ' javascript:alert(1)//https://a.example',
  'data:text/html,<script>alert(1)</script>',
  'file:///data/data',
])('never opens %s', (url) => {
  const { calls } = stubNativeBridge()
  openUrl(url)
  expect(calls).toEqual([])
})
