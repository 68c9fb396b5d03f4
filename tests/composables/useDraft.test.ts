/*
 * Checks how unsent content is kept on the phone, merged with the server's draft and handed over
 * when users change. Most tests open a page, change `content`, then open a second page with the
 * same draft key and look at what it restores from `localStorage`. `mergeServerDraft` plays the
 * arrival of the server's copy, which either becomes the content, is offered as `otherDraft` or is
 * recognised as already known. The last tests change the session while a field is open.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useDraft } from '@/composables'
import { storage } from '@/platform/storage'
import { switchToUser } from '@/services/userSwitch'
import { session, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'

const OWN_TEXT = '我写的'
const SERVER_TEXT = '昨天存的草稿'
const CONTINUED_SERVER_TEXT = `${SERVER_TEXT}，接着写`

/**
 * Stored drafts have keys such as `unsent:1:form`, so the prefix finds them for all users and
 * fields.
 */
const getStoredDraftKeys = () => Object.keys(localStorage).filter((key) => key.startsWith('unsent'))

/** Opens a page with a text field, and returns its draft. A second call reopens the draft of the first. */
const openTextDraft = () =>
  runInPage(() =>
    useDraft(
      () => 'post',
      () => '',
    ),
  )

/** Opens a page on which the user has typed `OWN_TEXT`, while the server has `SERVER_TEXT`. */
async function openPageWithTwoDrafts() {
  // The text has to be typed before the server's draft is merged. The field is then no longer
  // blank, so the server's text becomes the other draft and does not replace the content.
  const draft = await openTextDraft()
  draft.content.value = OWN_TEXT
  draft.mergeServerDraft(SERVER_TEXT)
  return draft
}

/** Opens a page with a form of several fields, and returns its draft. A second call reopens the draft of the first. */
const openFormDraft = <T extends object>(blank: T, unstoredFields?: string[]) =>
  runInPage(() =>
    useDraft(
      () => 'form',
      () => ({ ...blank }),
      { unstoredFields },
    ),
  )

// The tests share `localStorage` and reuse the keys `post` and `form`, so a draft left by one test
// would reopen in the next.
beforeEach(() => localStorage.clear())

test('a text is kept until it is sent', async () => {
  const draft = await openTextDraft()
  draft.content.value = OWN_TEXT

  const reopenedDraft = await openTextDraft()
  expect(reopenedDraft.content.value).toBe(OWN_TEXT)
  reopenedDraft.removeSent(OWN_TEXT)
  expect(getStoredDraftKeys()).toEqual([])
  expect((await openTextDraft()).content.value).toBe('')
})

test('the page offers the draft that the server has from another phone', async () => {
  const draft = await openPageWithTwoDrafts()
  expect(draft.content.value).toBe(OWN_TEXT)
  expect(draft.otherDraft.value).toBe(SERVER_TEXT)

  draft.swapDrafts()
  expect(draft.content.value).toBe(SERVER_TEXT)
  expect(draft.otherDraft.value).toBe(OWN_TEXT)
})

test('after a swap, the page still offers the user’s own text when it opens again', async () => {
  const draft = await openPageWithTwoDrafts()
  draft.swapDrafts()
  draft.content.value = CONTINUED_SERVER_TEXT

  const reopenedDraft = await openTextDraft()
  expect(reopenedDraft.content.value).toBe(CONTINUED_SERVER_TEXT)
  // The server still sends the text from before the swap. It differs from the continued text, but
  // the page has to recognise it as the draft that the user went on from, and offer the user's own
  // text instead.
  reopenedDraft.mergeServerDraft(SERVER_TEXT)
  expect(reopenedDraft.otherDraft.value).toBe(OWN_TEXT)
  // Sending the content clears the other draft too: no key is left, although `OWN_TEXT` was still
  // on offer.
  reopenedDraft.removeSent(CONTINUED_SERVER_TEXT)
  expect(getStoredDraftKeys()).toEqual([])
})

test('the page does not offer the server’s draft again after the user has chosen it and continued it', async () => {
  const draft = await openPageWithTwoDrafts()
  draft.swapDrafts()
  draft.content.value = CONTINUED_SERVER_TEXT
  draft.dismissOtherDraft()

  const reopenedDraft = await openTextDraft()
  // `SERVER_TEXT` differs from the continued text, so comparing the two is not enough. The page
  // must remember which server draft the content came from, even after the other draft was
  // dismissed.
  reopenedDraft.mergeServerDraft(SERVER_TEXT)
  expect(reopenedDraft.content.value).toBe(CONTINUED_SERVER_TEXT)
  expect(reopenedDraft.otherDraft.value).toBeUndefined()
})

test('both drafts are kept when the page opens again', async () => {
  const draft = await openPageWithTwoDrafts()
  // Swapping twice restores the order, but now the phone stores both drafts.
  draft.swapDrafts()
  draft.swapDrafts()

  const reopenedDraft = await openTextDraft()
  reopenedDraft.mergeServerDraft(SERVER_TEXT)
  expect(reopenedDraft.content.value).toBe(OWN_TEXT)
  expect(reopenedDraft.otherDraft.value).toBe(SERVER_TEXT)
})

test('after a draft was saved on the server, the other one is kept until the user dismisses it', async () => {
  const draft = await openPageWithTwoDrafts()
  draft.markSavedAsDraft(OWN_TEXT) // Now the server has only this one.

  const reopenedDraft = await openTextDraft()
  // The server's text now equals the content, so `SERVER_TEXT` can come only from the phone's own
  // storage.
  reopenedDraft.mergeServerDraft(OWN_TEXT)
  expect(reopenedDraft.content.value).toBe(OWN_TEXT)
  expect(reopenedDraft.otherDraft.value).toBe(SERVER_TEXT)
  reopenedDraft.dismissOtherDraft()

  const lastDraft = await openTextDraft()
  // The dismissal has to be stored as well, or the third page would offer `SERVER_TEXT` again.
  lastDraft.mergeServerDraft(OWN_TEXT)
  expect(lastDraft.content.value).toBe(OWN_TEXT)
  expect(lastDraft.otherDraft.value).toBeUndefined()
})

test('the page does not offer an empty text after the user has emptied the field and chosen the other draft', async () => {
  const draft = await openPageWithTwoDrafts()
  draft.content.value = ''
  // A plain exchange would make the empty text the other draft. Blank content is dropped instead,
  // so nothing is on offer afterwards.
  draft.swapDrafts()
  expect(draft.content.value).toBe(SERVER_TEXT)
  expect(draft.otherDraft.value).toBeUndefined()
})

test('the page warns about full storage only while there is a draft that could not be stored', async () => {
  // A result of `false` tells the draft that the phone could not store it.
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
  // Without a key there is no draft to lose, so the warning disappears although storing would
  // still fail.
  draftKey.value = undefined
  expect(draft.isStorageFull.value).toBe(false)
})

test('the phone number in a form is not stored', async () => {
  // `phone` lies inside `person`, so the names in `unstoredFields` have to apply to nested fields
  // too.
  const blank = { person: { name: '', phone: '' } }
  const { content: form } = await openFormDraft(blank, ['phone'])
  form.value = { person: { name: '何青', phone: '13700002001' } }
  // The spread copies all entries of `localStorage` into one object, so the search covers each
  // stored value, whatever its key.
  expect(JSON.stringify({ ...localStorage })).not.toContain('13700002001')
  const reopenedDraft = await openFormDraft(blank, ['phone'])
  // The omitted field comes back with its value from the blank form, not as a missing property.
  expect(reopenedDraft.content.value).toEqual({ person: { name: '何青', phone: '' } })
})

test('a stored form gets the fields that a newer app version adds', async () => {
  const oldDraft = await openFormDraft({ name: '' })
  // This makes `{ name: '何' }` the known draft of the server. The edit that follows differs from
  // it, so the phone has something to store.
  oldDraft.mergeServerDraft({ name: '何' })
  oldDraft.content.value = { name: '何青' }

  // The stored copy of the server's draft has no city. The server's draft must not look new because of that.
  const newDraft = await openFormDraft({ name: '', city: '' })
  newDraft.mergeServerDraft({ name: '何', city: '' })
  expect(newDraft.content.value).toEqual({ name: '何青', city: '' })
  expect(newDraft.otherDraft.value).toBeUndefined()
})

test('a form that began with the server’s draft is stored', async () => {
  const draft = await openFormDraft({ name: '' })
  const serverDraft = { name: '何' }
  draft.mergeServerDraft(serverDraft)
  // The edit changes a property in place and does not assign `content`, so the draft has to notice
  // deep changes. It must also work on a copy, or `serverDraft.name` would change along with the
  // form.
  draft.content.value.name = '何青'
  expect(serverDraft.name).toBe('何') // The page may compare the form with it.
  expect((await openFormDraft({ name: '' })).content.value.name).toBe('何青')
})

test('the text of a guest belongs to the user who logs in, and to nobody else', async () => {
  const { content: form } = await runInPage(() => {
    session.userinfo = {} // Makes the user a guest. Set here, because `runInPage` logs a user in.
    return useDraft(
      () => 'form',
      () => ({ name: '' }),
    )
  })
  form.value.name = '许暖'
  session.userinfo = { userId: 1 }
  // The guest's draft has moved to a key with the user's id. As this is the only key, no guest
  // copy is left for the next user to pick up.
  expect(getStoredDraftKeys()).toEqual(['unsent:1:form'])

  // The open page follows the session: user 2 has no draft and gets the blank form, while the text
  // of user 1 stays stored under that user's key.
  session.userinfo = { userId: 2 }
  expect(form.value.name).toBe('')
  session.userinfo = { userId: 1 }
  expect(form.value.name).toBe('许暖')
})

test('all texts of a guest belong to the user who logs in, even the text of a field that is closed by then', async () => {
  const draftKey = ref('comment:1')
  const { content: text } = await runInPage(() => {
    session.userinfo = {} // Makes the user a guest.
    return useDraft(
      () => draftKey.value,
      () => '',
    )
  })
  text.value = '第一条'
  // Changing the key closes the first field. From here on its text exists only in storage, and the
  // open field shows the draft of `comment:2`.
  draftKey.value = 'comment:2'
  text.value = '第二条'

  const USER_ID = 1
  switchToUser(USER_ID)
  startSession({ token: 't', userinfo: { userId: USER_ID } })
  expect(text.value).toBe('第二条')
  // Reopening the first field under the new user shows that its stored text was handed over too,
  // not just the text on the screen.
  draftKey.value = 'comment:1'
  expect(text.value).toBe('第一条')
})
