import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { storage } from '@/platform/storage'

test('a draft from an earlier version of the app is taken once, and never by a page that was closed', () => {
  storage.set('draft', '写了一半')
  // An effect scope stands for a page. A page may load its content, and be closed before it takes the draft.
  const closedPage = effectScope()
  const takeDraftOnClosedPage = closedPage.run(useLegacyDrafts)!
  closedPage.stop()
  expect(takeDraftOnClosedPage('draft')).toBeUndefined()

  const takeDraft = effectScope().run(useLegacyDrafts)!
  expect(takeDraft('draft')).toBe('写了一半')
  expect(storage.get('draft')).toBeUndefined()
})
