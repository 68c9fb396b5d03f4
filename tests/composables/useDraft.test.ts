import { beforeEach, expect, test } from 'vitest'
import { useDraft } from '@/composables'
import { session } from '@/store/session'
import { wait } from '@/utils/wait'
import { runInPage } from '../support/runInPage'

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
  draft.content.value = '你好'

  const reopenedDraft = await openTextPage()
  expect(reopenedDraft.content.value).toBe('你好')
  reopenedDraft.removeSent('你好')
  await wait(0)
  expect(getStoredDraftKeys()).toEqual([])
  expect((await openTextPage()).content.value).toBe('')
})

test('offers the draft that the server has from another phone', async () => {
  const draft = await openTextPage()
  draft.content.value = '我'
  draft.mergeServerDraft('昨天存的草稿')
  expect(draft.content.value).toBe('我')
  expect(draft.otherDraft.value).toBe('昨天存的草稿')

  draft.swapDrafts()
  expect(draft.content.value).toBe('昨天存的草稿')
  expect(draft.otherDraft.value).toBe('我')
})

test('still has the text that was exchanged for the server’s draft when the page opens again', async () => {
  const draft = await openTextPage()
  draft.content.value = '我'
  draft.mergeServerDraft('昨天存的草稿')
  draft.swapDrafts()
  draft.content.value = '昨天存的草稿，接着写'

  const reopenedDraft = await openTextPage()
  expect(reopenedDraft.content.value).toBe('昨天存的草稿，接着写')
  reopenedDraft.mergeServerDraft('昨天存的草稿')
  expect(reopenedDraft.otherDraft.value).toBe('我')
  reopenedDraft.removeSent('昨天存的草稿，接着写')
  await wait(0)
  expect(getStoredDraftKeys()).toEqual([])
})

test('keeps both drafts until one is dismissed, also after the other was saved on the server', async () => {
  const draft = await openTextPage()
  draft.content.value = '我写的'
  draft.mergeServerDraft('昨天存的草稿')
  draft.swapDrafts()
  draft.swapDrafts()

  const secondDraft = await openTextPage()
  secondDraft.mergeServerDraft('昨天存的草稿')
  expect(secondDraft.content.value).toBe('我写的')
  expect(secondDraft.otherDraft.value).toBe('昨天存的草稿')
  secondDraft.markSavedAsDraft('我写的') // The server has only this one now.

  const thirdDraft = await openTextPage()
  thirdDraft.mergeServerDraft('我写的')
  expect(thirdDraft.content.value).toBe('我写的')
  expect(thirdDraft.otherDraft.value).toBe('昨天存的草稿')
  thirdDraft.dismissOtherDraft()

  const lastDraft = await openTextPage()
  expect(lastDraft.content.value).toBe('我写的')
  expect(lastDraft.otherDraft.value).toBeUndefined()
})

test('does not store the phone number of a form', async () => {
  const blank = { person: { name: '', phone: '' } }
  const { content: form } = await openFormPage(blank, ['phone'])
  form.value = { person: { name: '何青', phone: '13700002001' } }
  await wait(0)
  expect(JSON.stringify({ ...localStorage })).not.toContain('13700002001')
  const reopenedDraft = await openFormPage(blank, ['phone'])
  expect(reopenedDraft.content.value).toEqual({ person: { name: '何青', phone: '' } })
})

test('adds fields to a stored form that a newer version of the app has', async () => {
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
  draft.content.value.name = '何青'
  expect((await openFormPage({ name: '' })).content.value.name).toBe('何青')
})

test('gives the text of a guest to the user who logs in, and to nobody else', async () => {
  const { content: form } = await runInPage(() => {
    session.userinfo = {} // A guest.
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
