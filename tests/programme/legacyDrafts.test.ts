import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { storage } from '@/platform/storage'

test('a page that was closed leaves the draft of an earlier app version for the next visit', () => {
  storage.set('draft', '写了一半')
  const closedPage = effectScope()
  const takeDraftInClosedPage = closedPage.run(useLegacyDrafts)!
  closedPage.stop()
  expect(takeDraftInClosedPage('draft')).toBeUndefined()

  const takeDraft = effectScope().run(useLegacyDrafts)!
  expect(takeDraft('draft')).toBe('写了一半')
  expect(storage.get('draft')).toBeUndefined()
})
