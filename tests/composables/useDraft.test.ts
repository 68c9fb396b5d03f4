import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useDraft } from '@/composables'
import { storage } from '@/platform/storage'
import { session } from '@/store/session'
import { runInPage } from '../support/runInPage'

const OWN_TEXT = '我写的'
const SERVER_TEXT = '昨天存的草稿'

const getStoredDraftKeys = () => Object.keys(localStorage).filter((key) => key.startsWith('unsent'))

/** Opens a page with a text field. Its draft is the same each time. */
const openTextPage = () =>
  runInPage(() =>
    useDraft(
      () => 'post',
      () => '',
    ),
  )

/** Opens a page with a form. Its draft is the same each time. */
const openFormPage = <T extends object>(blank: T, unstoredFields?: string[]) =>
  runInPage(() =>
    useDraft(
      () => 'form',
      () => ({ ...blank }),
      { unstoredFields },
    ),
  )

beforeEach(() => localStorage.clear())

test('keeps a text until it is sent', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT

  const reopenedDraft = await openTextPage()
  expect(reopenedDraft.content.value).toBe(OWN_TEXT)
  reopenedDraft.removeSent(OWN_TEXT)
  expect(getStoredDraftKeys()).toEqual([])
  expect((await openTextPage()).content.value).toBe('')
})

test('offers the draft that the server has from another phone', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  expect(draft.content.value).toBe(OWN_TEXT)
  expect(draft.otherDraft.value).toBe(SERVER_TEXT)

  draft.swapDrafts()
  expect(draft.content.value).toBe(SERVER_TEXT)
  expect(draft.otherDraft.value).toBe(OWN_TEXT)
})

test('still has the text that was exchanged for the server’s draft when the page opens again', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  draft.swapDrafts()
  draft.content.value = `${SERVER_TEXT}，接着写`

  const reopenedDraft = await openTextPage()
  expect(reopenedDraft.content.value).toBe(`${SERVER_TEXT}，接着写`)
  reopenedDraft.mergeServerDraft(SERVER_TEXT)
  expect(reopenedDraft.otherDraft.value).toBe(OWN_TEXT)
  reopenedDraft.removeSent(`${SERVER_TEXT}，接着写`)
  expect(getStoredDraftKeys()).toEqual([])
})

test('does not offer the server’s draft again after the user has chosen it and continued it', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  draft.swapDrafts()
  draft.content.value = `${SERVER_TEXT}，接着写`
  draft.dismissOtherDraft()

  const reopenedDraft = await openTextPage()
  reopenedDraft.mergeServerDraft(SERVER_TEXT)
  expect(reopenedDraft.content.value).toBe(`${SERVER_TEXT}，接着写`)
  expect(reopenedDraft.otherDraft.value).toBeUndefined()
})

test('keeps both drafts when the page opens again', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  // Swapping twice restores the order, but now the phone stores both drafts.
  draft.swapDrafts()
  draft.swapDrafts()

  const reopenedDraft = await openTextPage()
  reopenedDraft.mergeServerDraft(SERVER_TEXT)
  expect(reopenedDraft.content.value).toBe(OWN_TEXT)
  expect(reopenedDraft.otherDraft.value).toBe(SERVER_TEXT)
})

test('keeps the other draft after this one was saved on the server, until it is dismissed', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  draft.markSavedAsDraft(OWN_TEXT) // Now the server has only this one.

  const reopenedDraft = await openTextPage()
  reopenedDraft.mergeServerDraft(OWN_TEXT)
  expect(reopenedDraft.content.value).toBe(OWN_TEXT)
  expect(reopenedDraft.otherDraft.value).toBe(SERVER_TEXT)
  reopenedDraft.dismissOtherDraft()

  const lastDraft = await openTextPage()
  lastDraft.mergeServerDraft(OWN_TEXT)
  expect(lastDraft.content.value).toBe(OWN_TEXT)
  expect(lastDraft.otherDraft.value).toBeUndefined()
})

test('does not offer an empty text after the user has emptied the field and chosen the other draft', async () => {
  const draft = await openTextPage()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  draft.content.value = ''
  draft.swapDrafts()
  expect(draft.content.value).toBe(SERVER_TEXT)
  expect(draft.otherDraft.value).toBeUndefined()
})

test('warns about full storage only while there is a draft that could not be stored', async () => {
  vi.spyOn(storage, 'setDraft').mockReturnValue(false)
  const draftKey = ref<string | undefined>('comment:1')
  const draft = await runInPage(() =>
    useDraft(
      () => draftKey.value,
      () => '',
    ),
  )
  draft.content.value = OWN_TEXT
  expect(draft.isStorageFull.value).toBe(true)
  draftKey.value = undefined
  expect(draft.isStorageFull.value).toBe(false)
})

test('does not store the phone number of a form', async () => {
  const blank = { person: { name: '', phone: '' } }
  const { content: form } = await openFormPage(blank, ['phone'])
  form.value = { person: { name: '何青', phone: '13700002001' } }
  expect(JSON.stringify({ ...localStorage })).not.toContain('13700002001')
  const reopenedDraft = await openFormPage(blank, ['phone'])
  expect(reopenedDraft.content.value).toEqual({ person: { name: '何青', phone: '' } })
})

test('adds the fields of a newer app version to a stored form', async () => {
  const oldDraft = await openFormPage({ name: '' })
  oldDraft.mergeServerDraft({ name: '何' })
  oldDraft.content.value = { name: '何青' }

  const newDraft = await openFormPage({ name: '', city: '' })
  newDraft.mergeServerDraft({ name: '何', city: '' })
  expect(newDraft.content.value).toEqual({ name: '何青', city: '' })
  expect(newDraft.otherDraft.value).toBeUndefined()
})

test('stores a form that began with the server’s draft', async () => {
  const draft = await openFormPage({ name: '' })
  draft.mergeServerDraft({ name: '何' })
  draft.content.value.name = '何青' // This changes the server's draft in place. It must still count as a change.
  expect((await openFormPage({ name: '' })).content.value.name).toBe('何青')
})

test('gives the text of a guest to the user who logs in, and to nobody else', async () => {
  const { content: form } = await runInPage(() => {
    session.userinfo = {} // Makes the user a guest. Set here, because `runInPage` logs a user in.
    return useDraft(
      () => 'form',
      () => ({ name: '' }),
    )
  })
  form.value.name = '许暖'
  session.userinfo = { userId: 1 }
  expect(getStoredDraftKeys()).toEqual(['unsent:1:form'])

  session.userinfo = { userId: 2 }
  expect(form.value.name).toBe('')
  session.userinfo = { userId: 1 }
  expect(form.value.name).toBe('许暖')
})
