/**
 * The drafts of the circle: texts that aren't published, either because the user has only saved them, or because they
 * contain forbidden words.
 */

import type { CircleDraft } from '../../src/apis/records/circle'
import { defineTable } from '../core/database'
import type { Call, Complete } from '../core/endpoints'
import { findForbiddenWords } from '../database/circle/conduct'
import { removeEmoji } from '../database/circle/emoji'

/**
 * Says what the text is for. A user has one draft for each key: one for a new post, one for comments on each post, and
 * one for replies to each comment or reply. The end of the key consists of ids.
 */
export type DraftKey = 'post' | `comment ${string}` | `reply ${string}`

const getDrafts = defineTable(() => new Map<string, Complete<CircleDraft>>())

/** Returns the key under which the user's draft is stored. Rejects the request if nobody is logged in. */
const getStorageKey = ({ requireUser }: Call, key: DraftKey) => `${requireUser().userId} ${key}`

export const getDraft = (call: Call, key: DraftKey) => getDrafts(call.db).get(getStorageKey(call, key)) ?? null

/** Stores a text as the user's draft, together with the forbidden words in it, which the app then marks. */
export function saveDraft(call: Call, key: DraftKey, text: string) {
  const draft = {
    content: removeEmoji(text),
    sensitiveWord: findForbiddenWords(text),
    // The app sends this id back when the user submits the text. The mock server doesn't need it.
    commentId: call.db.createId(),
  }
  getDrafts(call.db).set(getStorageKey(call, key), draft)
}

export const deleteDraft = (call: Call, key: DraftKey) => getDrafts(call.db).delete(getStorageKey(call, key))
