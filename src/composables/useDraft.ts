import { readonly, ref, shallowRef, watch, type Ref } from 'vue'
import { storage } from '@/platform/storage'
import { readStoredDraft, type StoredDraft } from '@/services/storedDrafts'
import { getPreviousAccountId } from '@/store/previousAccount'
import { getUserId } from '@/store/session'
import { getDraftKeyPrefix } from '@/store/storageKeys'
import { createDraftComparison } from './draft/draftComparison'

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
  /** The phone's storage has no room for the draft, so the draft will be lost when the app ends. */
  isStorageFull: Readonly<Ref<boolean>>
  /** Call this when the server's draft has loaded. An empty form takes it over; otherwise it becomes `otherDraft`. */
  mergeServerDraft(serverDraft: T): void
  /** The user has submitted `sent`: clears the form, unless the user has typed something else since. */
  removeSent(sent: T): void
  /** The server has stored `sent` as the record that this form edits. So the form keeps it. */
  markSaved(sent: T): void
  /** The server has stored `sent` as its draft. */
  markSavedAsDraft(sent: T): void
  /** Removes both drafts, also from the phone. */
  clear(): void
}

interface DraftOptions {
  /** Fields that must not be stored on the phone, such as a phone number. Use `useLeaveGuard` for them as well. */
  unstoredFields?: string[]
}

/**
 * The user is typing Latin letters, from which the keyboard composes Chinese. Until it has finished, the draft doesn't
 * contain them and may be empty, although the text field isn't.
 */
let isComposing = false
for (const type of ['compositionstart', 'compositionend', 'focusout']) {
  addEventListener(type, () => {
    isComposing = type === 'compositionstart'
  })
}

/**
 * Keeps what the user types on the phone until the server has it, even if the user leaves the page, logs in or closes
 * the app. Not for phone numbers, passwords and the like: for these use `useLeaveGuard`.
 *
 * `getKey` says what the draft is for, such as `comment:12`. While it returns `undefined`, nothing is stored.
 *
 *     const { content: text, removeSent } = useDraft(() => `comment:${postId}`, () => '')
 */
export function useDraft<T>(
  getKey: () => string | undefined,
  createBlank: () => T,
  { unstoredFields = [] }: DraftOptions = {},
): Draft<T> {
  const content = ref(createBlank()) as Ref<T>
  const otherDraft = shallowRef<T>()
  /** Only the phone has the other draft, not the server. So it has to be stored together with `content`. */
  let isOtherDraftLocal = false
  const isStorageFull = ref(false)
  /** What the server has. The phone stores `content` only if it differs from this. */
  let serverVersion = createBlank()
  let storageKey: string | undefined
  let ownerId: number | undefined

  const { serialize, isSame, isBlank, isAlike } = createDraftComparison(createBlank, unstoredFields)

  /** Shows what the phone has stored under a key for the current user, or an empty form. */
  function openDraft(key: string | undefined) {
    ownerId = getUserId()
    storageKey = key && getDraftKeyPrefix(ownerId) + key
    const stored = storageKey ? readStoredDraft(storageKey, createBlank) : undefined
    otherDraft.value = stored?.otherDraft
    isOtherDraftLocal = stored?.otherDraft !== undefined
    serverVersion = stored?.serverVersion ?? createBlank()
    content.value = stored?.value ?? createBlank()
  }

  /** Stores the draft on the phone, unless there is nothing that the server doesn't have already. */
  function storeDraft() {
    if (!storageKey) return
    const localOtherDraft = isOtherDraftLocal ? otherDraft.value : undefined
    const hasChanges = !isBlank(content.value) && !isSame(content.value, serverVersion)
    if (!hasChanges && localOtherDraft === undefined) {
      storage.remove(storageKey)
      isStorageFull.value = false
      return
    }
    const draft: StoredDraft<T> = { value: content.value, serverVersion, otherDraft: localOtherDraft }
    const isStored = storage.setDraft(storageKey, JSON.parse(serialize(draft)))
    isStorageFull.value = !isStored
  }

  /**
   * After a login, the new account takes over what the same person has typed before it, or under another account of
   * theirs. If the new account already has a draft here, that becomes the other draft. After the login of another
   * person, the form shows only what that person has typed.
   */
  function onUserChange(newUserId?: number) {
    if (!storageKey || newUserId === undefined || newUserId === ownerId) return
    const isSamePerson = ownerId === undefined || ownerId === getPreviousAccountId()
    if (!isSamePerson) {
      openDraft(getKey())
      return
    }

    const typedBefore = content.value
    storage.remove(storageKey)
    openDraft(getKey())
    const accountDraft = content.value
    const hasAccountDraft = !isBlank(accountDraft)
    if (hasAccountDraft && isBlank(typedBefore)) return
    if (hasAccountDraft && !isSame(typedBefore, accountDraft)) {
      otherDraft.value = accountDraft
      isOtherDraftLocal = true
    }
    // Assigned even if the drafts are the same, because only this one has the fields that are never stored.
    content.value = typedBefore
  }

  // All synchronous: otherwise a text could be stored under the key of the next draft or user.
  watch(getKey, openDraft, { immediate: true, flush: 'sync' })
  watch(getUserId, onUserChange, { flush: 'sync' })
  watch(content, storeDraft, { deep: true, flush: 'sync' })

  function setServerVersion(version: T) {
    serverVersion = copy(version)
    storeDraft()
  }
  function removeOtherDraft() {
    otherDraft.value = undefined
    isOtherDraftLocal = false
  }

  return {
    content,
    otherDraft: readonly(otherDraft) as Readonly<Ref<T | undefined>>,
    isStorageFull: readonly(isStorageFull),
    swapDrafts() {
      if (otherDraft.value === undefined) return
      const previousValue = content.value
      isOtherDraftLocal = true
      content.value = otherDraft.value
      otherDraft.value = previousValue
      storeDraft()
    },
    dismissOtherDraft() {
      const dismissedDraft = otherDraft.value
      removeOtherDraft()
      // A draft that counts as the server's version isn't offered again, even if the server still has it.
      if (dismissedDraft !== undefined) setServerVersion(dismissedDraft)
    },
    mergeServerDraft(serverDraft) {
      // A draft that the user has seen already doesn't come back after they have emptied the form.
      const isNew = !isAlike(serverDraft, serverVersion)
      const isTyping = isComposing && typeof serverDraft === 'string'
      if (isNew && isBlank(content.value) && !isTyping) {
        content.value = serverDraft
      } else if (isNew && !isBlank(serverDraft) && !isAlike(serverDraft, content.value) && !isOtherDraftLocal) {
        otherDraft.value = serverDraft
      }
      // While the user still has to choose between two drafts, the server's draft must count as new when the form opens
      // again.
      if (!otherDraft.value) setServerVersion(serverDraft)
    },
    removeSent(sent) {
      const hasChangedSince = !isSame(content.value, sent)
      removeOtherDraft()
      if (!hasChangedSince) content.value = createBlank()
      setServerVersion(createBlank())
    },
    markSaved(sent) {
      removeOtherDraft()
      setServerVersion(sent)
    },
    markSavedAsDraft(sent) {
      // The server has replaced its previous draft, which may be the other draft. So now only the phone has that.
      isOtherDraftLocal = otherDraft.value !== undefined
      setServerVersion(sent)
    },
    clear() {
      removeOtherDraft()
      content.value = createBlank()
      setServerVersion(createBlank())
    },
  }
}

/** Copies a draft, because the form changes the fields of its draft in place. */
const copy = <T>(draft: T): T => (typeof draft === 'object' ? (JSON.parse(JSON.stringify(draft)) as T) : draft)
