import type { CircleDraft } from '@/apis/records/circle'
import { defineTable } from '../core/database'
import type { Call, Complete } from '../core/endpoints'
import { findForbiddenWords, rejectForbiddenWords } from '../database/circle/conduct'
import { removeEmoji } from '../database/circle/posts'

/**
 * Texts that aren't published, either because the user has saved them as a draft, or because the server has rejected their
 * words. Each user has one draft for each `target`, such as `comment 12`.
 */
const drafts = defineTable(() => new Map<string, Complete<CircleDraft>>())
const getKey = ({ requireUser }: Call, target: string) => `${requireUser().userId} ${target}`

export const getDraft = (call: Call, target: string) => drafts(call.db).get(getKey(call, target)) ?? null

function storeDraft(call: Call, target: string, text: string, sensitiveWord: string[]) {
  const draft = { content: removeEmoji(text), sensitiveWord, commentId: call.db.createId() }
  drafts(call.db).set(getKey(call, target), draft)
}

/** Returns whether a text may be published. If so, its draft is deleted; otherwise the text becomes the draft. */
export function checkWords(call: Call, target: string, text: string): boolean {
  const sensitiveWords = findForbiddenWords(text)
  if (sensitiveWords.length) {
    storeDraft(call, target, text, sensitiveWords)
    return false
  }
  drafts(call.db).delete(getKey(call, target))
  return true
}

/** Stores the text, and rejects the request if some of its words aren't allowed. */
export function saveDraft(call: Call, target: string, text: string) {
  if (!checkWords(call, target, text)) rejectForbiddenWords()
  storeDraft(call, target, text, [])
}
