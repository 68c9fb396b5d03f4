import { expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import { useEntry } from '@/pages/profile/addFile/useEntry'
import { useSending } from '@/pages/profile/addFile/useSending'
import { goOn } from '@/services/wayOut'
import { onPage } from '../support/onPage'

vi.mock('@/apis/activity')
vi.mock('@/services/wayOut')
const { fillInArchives, archivesAddOrUpdate } = vi.mocked(api)

test.each([
  ['waits for it', false],
  ['gives up while it is on its way', true],
])('whoever keeps a draft and %s goes back one page', async (_, givesUp) => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  let answer = () => {}
  archivesAddOrUpdate.mockReturnValue(new Promise((done) => (answer = () => done(null))))
  const { entry, sending } = await onPage(() => {
    const entry = useEntry()
    return { entry, sending: useSending(entry) }
  })
  await vi.waitUntil(() => entry.questionnaire.data.value)

  sending.leaving.value = true
  const kept = sending.keepDraft()
  if (givesUp) sending.giveUp()
  answer()
  await kept
  expect(archivesAddOrUpdate).toHaveBeenCalledOnce()
  expect(goOn).toHaveBeenCalledOnce()
})
