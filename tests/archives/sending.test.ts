/*
 * Runs the archive form and its submission inside a test page, with the server's functions and the
 * step back replaced by mocks. Each test first decides what the server answers, waits until the
 * questionnaire has loaded, and then saves, submits or clears. What counts afterwards is which
 * requests went out and how often the page was left.
 */
import { expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import { RequestError } from '@/apis/http'
import { CONSULTEE_EXISTS, ENTRY_STATE } from '@/apis/records/archives'
import type { PickedFile } from '@/components/form/media/picked'
import { useArchiveForm } from '@/pages/profile/addFile/useArchiveForm'
import { useArchiveSubmission } from '@/pages/profile/addFile/useArchiveSubmission'
import { feedback } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { runInPage } from '../support/runInPage'

// Vitest moves these calls above the imports, so the form's own modules get the mocks too. A mock
// without a prepared answer returns undefined.
vi.mock('@/apis/activity')
vi.mock('@/services/leavePage')
const { fillInArchives, archivesAddOrUpdate, getArchivesList } = vi.mocked(api)

const openForm = () =>
  runInPage(() => {
    const form = useArchiveForm('601')
    return { form, submission: useArchiveSubmission(form) }
  })

test.each([
  ['waits for it', false],
  ['gives up while it is on its way', true],
])('whoever keeps a draft and %s goes back one page', async (_, givesUp) => {
  // The mocks are shared by the whole file. Without the reset, calls and unused one-time answers
  // of an earlier test would leak into the counts below.
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  let answer = () => {}
  // The request stays open until `answer` is called, which lets the test give up between sending
  // and the response.
  archivesAddOrUpdate.mockReturnValue(new Promise((done) => (answer = () => done(null))))
  const { form, submission } = await openForm()
  await vi.waitUntil(() => form.questionnaire.data.value)

  submission.isLeaveDialogOpen.value = true
  const kept = submission.saveDraftAndLeave()
  if (givesUp) submission.leaveWithoutSaving()
  answer()
  await kept
  expect(archivesAddOrUpdate).toHaveBeenCalledOnce()
  // When the user gives up, both the leaving and the finished save could go back. Two calls would
  // take the user one page too far.
  expect(goBackOrHome).toHaveBeenCalledOnce()
})

test('the same answers with another photo are another entry: "取消" sends nothing', async () => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  archivesAddOrUpdate.mockRejectedValue(new RequestError('', 'responseLost'))
  // The first count says 4 and the next one fails, so no count settles whether the entry with the
  // lost response has arrived.
  getArchivesList.mockResolvedValueOnce({ archivesNumber: 4 }).mockRejectedValueOnce(new Error())
  const { form, submission } = await openForm()
  await vi.waitUntil(() => form.questionnaire.data.value)
  await submission.submit()

  // One entry more than the 4 from before looks as if the first attempt had arrived. The photo
  // added below makes this a different entry, so the user is asked.
  getArchivesList.mockResolvedValue({ archivesNumber: 5 })
  const file = { path: 'blob:1', size: 1, address: 'https://pictures/1.png' } as PickedFile
  form.pictures.items.value = [{ key: 1, prepare: async () => file, file }]
  const second = submission.submit()
  // The submission waits for the dialog. Awaiting `second` before closing it would never end.
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: false, value: '' })
  await second
  // The single call is the one from the first attempt. After "取消" the form can be used again and
  // still has its photo.
  expect([archivesAddOrUpdate.mock.calls.length, submission.isBusy.value, form.hasFiles()]).toEqual([1, false, true])
  expect(goBackOrHome).not.toHaveBeenCalled()
})

test('whoever is written down after "清空草稿" doesn’t get the id of the person before', async () => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({
    archivesId: 1,
    archivesVOList: [],
    consultInfo: { consultId: 601, consultName: '何青' },
  })
  const form = await runInPage(() => useArchiveForm())
  await vi.waitUntil(() => form.questionnaire.data.value)
  expect(form.getConsulteeId()).toBe(601)
  await form.clearDraft()
  // Clearing also sends a request, and that one must not carry 601 either.
  expect([form.getConsulteeId(), archivesAddOrUpdate.mock.calls[0][0]?.id]).toEqual([undefined, undefined])
})

test('a draft about somebody who is on record already is kept under their id, without what is blank', async () => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue({ archivesId: 1, archivesVOList: [] })
  archivesAddOrUpdate.mockResolvedValueOnce({ state: CONSULTEE_EXISTS, id: 601 })
  const form = await runInPage(() => useArchiveForm())
  await vi.waitUntil(() => form.questionnaire.data.value)
  form.person.value.phone = '13700002001'
  await form.saveDraft()
  // The first request goes out without an id and with a blank name. The server answers that the
  // consultee exists as 601, so the draft is sent again under that id, and the blank name is left
  // out.
  expect(archivesAddOrUpdate.mock.calls.map(([sent = {}]) => [sent.enable, sent.id, sent.phone, sent.name])).toEqual([
    [ENTRY_STATE.DRAFT, undefined, '13700002001', ''],
    [ENTRY_STATE.DRAFT, 601, '13700002001', undefined],
  ])
})
