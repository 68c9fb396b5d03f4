import { computed, readonly, ref, shallowRef, watch, type Ref } from 'vue'
import { storage } from '@/platform/storage'
import { readStoredDraft, type StoredDraft } from '@/services/storedDrafts'
import { getPreviousAccountId } from '@/store/previousAccount'
import { getUserId } from '@/store/session'
import { getDraftKeyPrefix } from '@/store/storageKeys'
import { createDraftComparison } from './draft/draftComparison'
import { isComposingText } from './draft/textComposition'

export interface Draft<T> {
  /** What the user has typed or selected. Bind the form to it. */
  content: Ref<T>
  /**
   * A second draft for the same form, such as one that the server has from another phone. It never replaces what the
   * user has typed: `DraftNotices` offers to swap the two.
   */
  otherDraft: Readonly<Ref<T | undefined>>
  /** Exchanges `content` and `otherDraft`. Both stay until one is dismissed or sent. */
  swapDrafts(): void
  dismissOtherDraft(): void
  /** Whether the phone's storage has no room for the draft, so that the draft will be lost when the app ends. */
  isStorageFull: Readonly<Ref<boolean>>
  /**
   * Call this when the server's draft has loaded. It fills an empty form, and otherwise becomes `otherDraft`. Returns
   * false if it is new but can't be shown, because the phone has two other drafts between which the user has to choose.
   */
  mergeServerDraft(serverDraft: T): boolean
  /**
   * Call this after the server has received what the user has submitted. Clears the form, unless the user has changed
   * it since, and removes `otherDraft`.
   */
  removeSent(sentContent: T): void
  /**
   * Call this after the server has saved the content as the record that this form edits. The form keeps its content,
   * and `otherDraft` is removed.
   */
  markSaved(savedContent: T): void
  /** Call this after the server has saved the content as its draft. The form and `otherDraft` stay. */
  markSavedAsDraft(savedContent: T): void
  /** Removes both drafts, also from the phone. */
  clear(): void
}

interface OtherDraft<T> {
  content: T
  /**
   * True if the server doesn't have this draft, so that the phone has to store it. False if the server sends it again
   * when the form opens.
   */
  isOnlyOnPhone: boolean
}

interface DraftOptions {
  /**
   * Fields that must not be stored on the phone, such as a phone number or a password. Add `useLeaveGuard`, which warns
   * users before they lose them.
   */
  unstoredFields?: string[]
}

/**
 * Keeps what the user types on the phone until the server has it, even if the user leaves the page, logs in or closes
 * the app. If the form contains phone numbers, passwords and the like, list them in `unstoredFields`.
 *
 * `getKey` identifies the form, such as `comment:12`. While it returns `undefined`, nothing is stored.
 *
 *     const { content: text, removeSent } = useDraft(() => `comment:${postId}`, () => '')
 */
export function useDraft<T>(
  getKey: () => string | undefined,
  createBlank: () => T,
  { unstoredFields = [] }: DraftOptions = {},
): Draft<T> {
  const content = ref(createBlank()) as Ref<T>
  const otherDraft = shallowRef<OtherDraft<T>>()
  const isStorageFull = ref(false)
  /** What the server has, as far as the form has shown it. The phone stores `content` only if it differs from this. */
  let serverVersion = createBlank()
  let storageKey: string | undefined
  let ownerId: number | undefined

  // `isSameExceptPunctuation` is for drafts from the server, which may have removed emoji or changed the punctuation.
  const { serializeStoredFields, isSame, isBlank, isSameExceptPunctuation } = createDraftComparison(
    createBlank,
    unstoredFields,
  )

  // All synchronous: otherwise a text could be stored under the key of the next draft or user.
  watch(getKey, openDraft, { immediate: true, flush: 'sync' })
  watch(getUserId, onUserChange, { flush: 'sync' })
  watch(content, storeDraft, { deep: true, flush: 'sync' })

  // The draft in the phone's storage

  /** Shows what the phone has stored under a key for the current user, or an empty form. */
  function openDraft(key: string | undefined) {
    ownerId = getUserId()
    storageKey = key && getDraftKeyPrefix(ownerId) + key
    const stored = storageKey ? readStoredDraft(storageKey, createBlank) : undefined
    const storedOtherDraft = stored?.otherDraft
    otherDraft.value = storedOtherDraft === undefined ? undefined : { content: storedOtherDraft, isOnlyOnPhone: true }
    serverVersion = stored?.serverVersion ?? createBlank()
    isStorageFull.value = false
    // Last, because the watcher of `content` runs `storeDraft` immediately, which reads all of the above.
    content.value = stored?.value ?? createBlank()
  }

  /** Stores what the server doesn't have yet. If there is nothing, removes the draft from the phone's storage. */
  function storeDraft() {
    if (!storageKey) return
    const storedOtherDraft = otherDraft.value?.isOnlyOnPhone ? otherDraft.value.content : undefined
    const hasChanges = !isBlank(content.value) && !isSame(content.value, serverVersion)
    if (!hasChanges && storedOtherDraft === undefined) {
      storage.remove(storageKey)
      isStorageFull.value = false
      return
    }
    const draft: StoredDraft<T> = { value: content.value, serverVersion, otherDraft: storedOtherDraft }
    const storableDraft: unknown = JSON.parse(serializeStoredFields(draft))
    const isStored = storage.setDraft(storageKey, storableDraft)
    isStorageFull.value = !isStored
  }

  // Changes of the account

  function onUserChange(newUserId?: number) {
    if (!storageKey || newUserId === undefined || newUserId === ownerId) return
    // A person may have several accounts. `getPreviousAccountId` returns the one from which they have changed.
    const isSamePerson = ownerId === undefined || ownerId === getPreviousAccountId()
    if (isSamePerson) takeOverDraft()
    else openDraft(getKey())
  }

  /**
   * Gives the new account what the same person has typed before the login, or under another account of theirs. If the
   * new account already has a draft here, that becomes the other draft.
   */
  function takeOverDraft() {
    const typedBefore = content.value
    if (storageKey) storage.remove(storageKey)
    openDraft(getKey())
    const accountDraft = content.value
    const hasAccountDraft = !isBlank(accountDraft)
    if (hasAccountDraft && isBlank(typedBefore)) return
    if (hasAccountDraft && !isSame(typedBefore, accountDraft)) {
      otherDraft.value = { content: accountDraft, isOnlyOnPhone: true }
    }
    // Assigned even if the drafts are the same, because only this one has the fields that are never stored.
    content.value = typedBefore
  }

  // The other draft. `Draft` explains these functions and the following ones.

  function swapDrafts() {
    const newDraft = otherDraft.value
    if (!newDraft) return
    // Now the form shows the server's draft, so that isn't new when the form opens again.
    if (!newDraft.isOnlyOnPhone) serverVersion = copy(newDraft.content)
    otherDraft.value = isBlank(content.value) ? undefined : { content: content.value, isOnlyOnPhone: true }
    content.value = newDraft.content
    storeDraft() // If both drafts are the same text, the watcher of `content` doesn't run.
  }

  function dismissOtherDraft() {
    const dismissedDraft = otherDraft.value
    if (!dismissedDraft) return
    otherDraft.value = undefined
    // The server's draft isn't offered again, although the server still has it.
    if (!dismissedDraft.isOnlyOnPhone) serverVersion = copy(dismissedDraft.content)
    storeDraft()
  }

  function mergeServerDraft(serverDraft: T): boolean {
    // A draft that the user has seen already doesn't come back after they have emptied the form.
    const isNew = !isSameExceptPunctuation(serverDraft, serverVersion)
    if (isNew && !showServerDraft(serverDraft)) return false
    // While the user still has to choose between two drafts, `serverVersion` stays as it is. So the server's draft
    // counts as new when the form opens again.
    if (!otherDraft.value) {
      serverVersion = copy(serverDraft)
      storeDraft()
    }
    return true
  }

  /** Fills an empty form, or else sets `otherDraft`. Returns false if there are already two other drafts. */
  function showServerDraft(serverDraft: T): boolean {
    // In a form with several fields, the user is composing only one of them, so the others can be filled.
    const isTextInUse = isComposingText() && typeof serverDraft === 'string'
    if (isBlank(content.value) && !isTextInUse) {
      content.value = copy(serverDraft)
      return true
    }
    const isShown = [content.value, otherDraft.value?.content].some(
      (draft) => draft !== undefined && isSameExceptPunctuation(serverDraft, draft),
    )
    if (isShown || isBlank(serverDraft)) return true
    if (otherDraft.value?.isOnlyOnPhone) return false
    otherDraft.value = { content: copy(serverDraft), isOnlyOnPhone: false }
    return true
  }

  // After the server has received something

  function removeSent(sentContent: T) {
    const isUnchanged = isSame(content.value, sentContent)
    otherDraft.value = undefined
    if (isUnchanged) content.value = createBlank()
    serverVersion = createBlank()
    storeDraft()
  }

  function markSaved(savedContent: T) {
    otherDraft.value = undefined
    serverVersion = copy(savedContent)
    storeDraft()
  }

  function markSavedAsDraft(savedContent: T) {
    // The server has replaced its previous draft, which may be the other draft. So now only the phone has that.
    if (otherDraft.value) otherDraft.value = { ...otherDraft.value, isOnlyOnPhone: true }
    serverVersion = copy(savedContent)
    storeDraft()
  }

  function clear() {
    otherDraft.value = undefined
    content.value = createBlank()
    serverVersion = createBlank()
    storeDraft()
  }

  return {
    content,
    otherDraft: computed(() => otherDraft.value?.content),
    isStorageFull: readonly(isStorageFull),
    swapDrafts,
    dismissOtherDraft,
    mergeServerDraft,
    removeSent,
    markSaved,
    markSavedAsDraft,
    clear,
  }
}

/** Copies a draft, because the form changes the fields of its draft in place. */
const copy = <T>(draft: T): T => (typeof draft === 'object' ? (JSON.parse(JSON.stringify(draft)) as T) : draft)
