import type { CircleDraft } from '@/apis/records/circle'
import { defineTable } from '../core/database'
import type { Call, Complete } from '../core/endpoints'
import { findForbiddenWords, rejectForbiddenWords } from '../database/circle/conduct'
import { removeEmoji } from '../database/circle/posts'

/**
 * A draft is a text that isn't published, either because the user has only saved it, or because it contains forbidden
 * words. A user has one draft for each `target`. The target says what the text is for: `post` is a new post, and
 * `comment 12` is a comment on the post with the id 12.
 */
const getDrafts = defineTable(() => new Map<string, Complete<CircleDraft>>())
const getKey = ({ requireUser }: Call, target: string) => `${requireUser().userId} ${target}`

export const getDraft = (call: Call, target: string) => getDrafts(call.db).get(getKey(call, target)) ?? null

function storeDraft(call: Call, target: string, text: string, sensitiveWord: string[]) {
  // The app sends `commentId` back when the user submits the text. The mock server doesn't need it.
  const draft = { content: removeEmoji(text), sensitiveWord, commentId: call.db.createId() }
  getDrafts(call.db).set(getKey(call, target), draft)
}

/**
 * Decides whether a text may be published. If so, returns true and deletes the draft, which the text replaces. A text
 * with forbidden words becomes the new draft.
 */
export function acceptText(call: Call, target: string, text: string): boolean {
  const forbiddenWords = findForbiddenWords(text)
  if (forbiddenWords.length) {
    storeDraft(call, target, text, forbiddenWords)
    return false
  }
  getDrafts(call.db).delete(getKey(call, target))
  return true
}

/** Stores the text in any case, but also rejects the request if the text contains forbidden words. */
export function saveDraft(call: Call, target: string, text: string) {
  const forbiddenWords = findForbiddenWords(text)
  storeDraft(call, target, text, forbiddenWords)
  if (forbiddenWords.length) rejectForbiddenWords()
}
