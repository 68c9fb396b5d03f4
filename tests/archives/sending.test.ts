import { expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import { RequestError } from '@/apis/http'
import { CONSULTEE_EXISTS, ENTRY_STATE } from '@/apis/records/archives'
import type { Picked } from '@/components/form/media/picked'
import { useEntry } from '@/pages/profile/addFile/useEntry'
import { useSending } from '@/pages/profile/addFile/useSending'
import { feedback } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { onPage } from '../support/onPage'

vi.mock('@/apis/activity')
vi.mock('@/services/wayOut')
const { fillInArchives, archivesAddOrUpdate, getArchivesList } = vi.mocked(api)

const openForm = () =>
  onPage(() => {
    const entry = useEntry('601')
    return { entry, sending: useSending(entry) }
  })

test.each([
  ['waits for it', false],
  ['gives up while it is on its way', true],
])('whoever keeps a draft and %s goes back one page', async (_, givesUp) => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  let answer = () => {}
  archivesAddOrUpdate.mockReturnValue(new Promise((done) => (answer = () => done(null))))
  const { entry, sending } = await openForm()
  await vi.waitUntil(() => entry.questionnaire.data.value)

  sending.leaving.value = true
  const kept = sending.keepDraft()
  if (givesUp) sending.giveUp()
  answer()
  await kept
  expect(archivesAddOrUpdate).toHaveBeenCalledOnce()
  expect(goOn).toHaveBeenCalledOnce()
})

test('the same answers with another photo are another entry: "取消" sends nothing', async () => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  archivesAddOrUpdate.mockRejectedValue(new RequestError('', { lost: true }))
  getArchivesList.mockResolvedValueOnce({ archivesNumber: 4 }).mockRejectedValueOnce(new Error())
  const { entry, sending } = await openForm()
  await vi.waitUntil(() => entry.questionnaire.data.value)
  await sending.submit()

  getArchivesList.mockResolvedValue({ archivesNumber: 5 })
  const file = { path: 'blob:1', size: 1, address: 'https://pictures/1.png' } as Picked
  entry.pictures.places.value = [{ key: 1, prepare: async () => file, file }]
  const second = sending.submit()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].settle({ confirmed: false, value: '' })
  await second
  expect([archivesAddOrUpdate.mock.calls.length, sending.busy.value, entry.hasFiles()]).toEqual([1, false, true])
  expect(goOn).not.toHaveBeenCalled()
})

test('whoever is written down after "清空草稿" doesn’t get the id of the person before', async () => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({
    archivesId: 1,
    archivesVOList: [],
    consultInfo: { consultId: 601, consultName: '何青' },
  })
  const entry = await onPage(() => useEntry())
  await vi.waitUntil(() => entry.questionnaire.data.value)
  expect(entry.consulteeId()).toBe(601)
  await entry.dropDraft()
  expect([entry.consulteeId(), archivesAddOrUpdate.mock.calls[0][0]?.id]).toEqual([undefined, undefined])
})

test('a draft about somebody who is on record already is kept under their id, without what is blank', async () => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  archivesAddOrUpdate.mockResolvedValueOnce({ state: CONSULTEE_EXISTS, id: 601 })
  const entry = await onPage(() => useEntry())
  await vi.waitUntil(() => entry.questionnaire.data.value)
  entry.person.value.phone = '13700002001'
  await entry.saveDraft()
  expect(archivesAddOrUpdate.mock.calls.map(([sent = {}]) => [sent.enable, sent.id, sent.phone, sent.name])).toEqual([
    [ENTRY_STATE.DRAFT, undefined, '13700002001', ''],
    [ENTRY_STATE.DRAFT, 601, '13700002001', undefined],
  ])
})
