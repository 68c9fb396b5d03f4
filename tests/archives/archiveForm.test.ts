/**
 * The form in which a volunteer writes an archive entry about a consultee, a person whom they advise: saving drafts, and
 * what happens if a response is lost.
 */

import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/apis/archives'
import { RequestError } from '@/apis/http'
import { ENTRY_STATE, SAVE_RESULT } from '@/apis/records/archives'
import type { UploadableFile } from '@/components/form/media/uploadInOrder'
import { useArchiveDraft } from '@/pages/profile/addFile/useArchiveDraft'
import { useArchiveForm, type ArchiveForm } from '@/pages/profile/addFile/useArchiveForm'
import { useArchiveLeaveDialog } from '@/pages/profile/addFile/useArchiveLeaveDialog'
import { useArchiveSubmission } from '@/pages/profile/addFile/useArchiveSubmission'
import { useClearDraft } from '@/pages/profile/addFile/useClearDraft'
import { feedback } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { CONSULTEE_ID, CONSULTEE_WITH_DRAFT } from './seedData'

vi.mock('@/apis/archives')
vi.mock('@/services/leavePage')
const { fillInArchives, archivesAddOrUpdate, getArchivesList } = vi.mocked(api)

const EMPTY_QUESTIONNAIRE = { archivesId: 1, archivesVOList: [] }
beforeEach(() => {
  vi.resetAllMocks()
  fillInArchives.mockResolvedValue(EMPTY_QUESTIONNAIRE)
})

/**
 * Opens a page with the same composables as `AddFile.vue`, and waits for the questionnaire. Without an id, the entry is
 * about a new consultee.
 */
async function openForm(consulteeId?: number) {
  const page = await runInPage(() => {
    const form = useArchiveForm(consulteeId?.toString())
    const draft = useArchiveDraft(form)
    const clearDraft = useClearDraft(form, draft)
    const submission = useArchiveSubmission(form)
    const leaveDialog = useArchiveLeaveDialog(form, draft, submission.isSubmitted)
    return { form, draft, clearDraft, submission, leaveDialog }
  })
  await vi.waitUntil(() => page.form.questionnaire.data.value)
  return page
}

/** Adds a picture that has already been uploaded. */
function addPicture({ attachments }: ArchiveForm) {
  const file = { path: 'blob:1', size: 1, url: 'https://pictures/1.png' } as UploadableFile
  attachments.pictures.items.value = [{ key: 1, prepare: async () => file, file }]
}

test.each([
  { title: 'waits until the draft is saved', leavesBeforeResponse: false },
  { title: 'leaves while the draft is being saved', leavesBeforeResponse: true },
])('the page closes only once if the user $title', async ({ leavesBeforeResponse }) => {
  const { leaveDialog } = await openForm(CONSULTEE_ID)
  const response = createDeferred<null>()
  archivesAddOrUpdate.mockReturnValue(response.promise)

  leaveDialog.isOpen.value = true // As after the back key.
  const saving = leaveDialog.saveDraftAndLeave()
  if (leavesBeforeResponse) leaveDialog.leaveWithoutSaving()
  response.resolve(null)
  await saving
  expect(archivesAddOrUpdate).toHaveBeenCalledOnce()
  expect(goBackOrHome).toHaveBeenCalledOnce()
})

test('after a lost response, the app asks before it sends the entry again with another picture', async () => {
  const { form, submission } = await openForm(CONSULTEE_ID)
  // To find out whether the server has received an entry, the app compares the number of entries before and after it.
  // Here, the second count fails.
  archivesAddOrUpdate.mockRejectedValue(new RequestError('', 'responseLost'))
  getArchivesList.mockResolvedValueOnce({ archivesNumber: 4 }).mockRejectedValueOnce(new Error())
  await submission.submit()

  // Now the count shows that the server has received the entry.
  getArchivesList.mockResolvedValue({ archivesNumber: 5 })
  addPicture(form)
  const secondSubmission = submission.submit()
  // The user decides not to send the changed entry.
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: false, value: '' })
  await secondSubmission

  expect(archivesAddOrUpdate, 'the entry is not sent again').toHaveBeenCalledOnce()
  expect(submission.submit.isLocked.value).toBe(false)
  expect(form.attachments.hasFiles(), 'the form keeps the picture').toBe(true)
  expect(goBackOrHome, 'the page stays open').not.toHaveBeenCalled()
})

test('clearing a draft also removes the consultee whom it was about', async () => {
  // In the draft, the volunteer has entered the phone number of a known consultee.
  fillInArchives.mockResolvedValue({
    ...EMPTY_QUESTIONNAIRE,
    consultInfo: { consultId: CONSULTEE_ID, consultName: '何青' },
  })
  const { form, clearDraft } = await openForm()
  expect(form.getConsulteeId()).toBe(CONSULTEE_ID)
  await clearDraft()
  expect(form.getConsulteeId()).toBeUndefined()
  // The app clears a draft by saving a blank one.
  expect(archivesAddOrUpdate).toHaveBeenCalledOnce()
  expect(archivesAddOrUpdate.mock.calls[0][0]).toMatchObject({ enable: ENTRY_STATE.DRAFT, id: undefined })
})

test.each([
  { title: 'comes back', typedMeanwhile: '', expectedName: '何青' },
  { title: 'does not replace what the user has entered meanwhile', typedMeanwhile: '林晓', expectedName: '林晓' },
])('if clearing a draft fails, its content $title', async ({ typedMeanwhile, expectedName }) => {
  fillInArchives.mockResolvedValue({ ...EMPTY_QUESTIONNAIRE, consultInfo: { consultName: '何青' } })
  const { form, clearDraft } = await openForm()
  const failure = createDeferred()
  archivesAddOrUpdate.mockImplementation(async () => {
    await failure.promise
    throw new RequestError('', 'responseLost')
  })

  const clearing = clearDraft()
  expect(form.person.value.name).toBe('')
  form.person.value.name = typedMeanwhile
  failure.resolve()
  await clearing
  expect(form.person.value.name).toBe(expectedName)
})

test('a draft with the phone number of a known consultee is sent again with their id', async () => {
  const { id, phone } = CONSULTEE_WITH_DRAFT
  // The server hasn't saved the draft, because the request didn't contain the id.
  archivesAddOrUpdate.mockResolvedValueOnce({ state: SAVE_RESULT.CONSULTEE_EXISTS, id })
  const { form, draft } = await openForm()
  form.person.value.phone = phone
  await draft.saveDraft()

  expect(archivesAddOrUpdate).toHaveBeenCalledTimes(2)
  const [firstFields, secondFields] = archivesAddOrUpdate.mock.calls.map(([fields]) => fields)
  expect(firstFields).toMatchObject({ enable: ENTRY_STATE.DRAFT, id: undefined, phone, name: '' })
  expect(secondFields).toMatchObject({ enable: ENTRY_STATE.DRAFT, id, phone })
  expect(secondFields, "a blank name would overwrite the consultee's").not.toHaveProperty('name')
})
