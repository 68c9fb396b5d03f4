/**
 * The drafts of the circle: texts that aren't published, either because the user has only saved them, or because they
 * contain forbidden words.
 */

import type { CircleDraft } from '../../src/apis/records/circle'
import { defineTable } from '../core/database'
import type { Call, Complete } from '../core/endpoints'
import { findForbiddenWords, throwForbiddenWordsError } from '../database/circle/conduct'
import { removeEmoji } from '../database/circle/emoji'

/**
 * Says what the text is for. A user has one draft for each key: one for a new post, one for comments on each post, and
 * one for replies to each comment or reply.
 */
export type DraftKey = 'post' | `comment ${string}` | `reply ${string}`

const getDrafts = defineTable(() => new Map<string, Complete<CircleDraft>>())
const addUserId = ({ requireUser }: Call, key: DraftKey) => `${requireUser().userId} ${key}`

export const getDraft = (call: Call, key: DraftKey) => getDrafts(call.db).get(addUserId(call, key)) ?? null

/**
 * Returns whether a text may be published. If so, deletes the user's draft, which the text replaces. A text with
 * forbidden words becomes the new draft.
 */
export function checkTextAndUpdateDraft(call: Call, key: DraftKey, text: string): boolean {
  const forbiddenWords = findForbiddenWords(text)
  if (forbiddenWords.length) {
    setDraft(call, key, text, forbiddenWords)
    return false
  }
  getDrafts(call.db).delete(addUserId(call, key))
  return true
}

/** Stores a text as a draft. If it contains forbidden words, the request is rejected all the same, to tell the user. */
export function saveDraftOrReject(call: Call, key: DraftKey, text: string) {
  const forbiddenWords = findForbiddenWords(text)
  setDraft(call, key, text, forbiddenWords)
  if (forbiddenWords.length) throwForbiddenWordsError()
}

function setDraft(call: Call, key: DraftKey, text: string, forbiddenWords: string[]) {
  const draft = {
    content: removeEmoji(text),
    sensitiveWord: forbiddenWords,
    // The app sends this id back when the user submits the text. The mock server doesn't need it.
    commentId: call.db.createId(),
  }
  getDrafts(call.db).set(addUserId(call, key), draft)
}
