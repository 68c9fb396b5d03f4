import type { CircleDraft } from '@/apis/records/circle'
import { refusedWordsIn, refuseWords } from '../world/circle/conduct'
import { withoutEmoji } from '../world/circle/posts'
import type { Call, Said } from '../core/family'
import { slice } from '../core/world'

/** Texts that aren't published: saved by their writer, or refused for their words. One a member and place. */
const drafts = slice(() => new Map<string, Said<CircleDraft>>())
const keyOf = ({ me }: Call, place: string) => `${me().userId} ${place}`

export const draftAt = (call: Call, place: string) => drafts(call.world).get(keyOf(call, place)) ?? null

function keep(call: Call, place: string, text: string, sensitiveWord: string[]) {
  const draft = { content: withoutEmoji(text), sensitiveWord, commentId: call.world.id() }
  drafts(call.world).set(keyOf(call, place), draft)
}

/** Whether a text may be published: its draft goes, or else it becomes the draft. */
export function passes(call: Call, place: string, content: string): boolean {
  const sensitiveWord = refusedWordsIn(content)
  if (sensitiveWord.length) keep(call, place, content, sensitiveWord)
  else drafts(call.world).delete(keyOf(call, place))
  return !sensitiveWord.length
}

/** Keeps the text, and refuses it if its words aren't allowed. */
export function keepDraft(call: Call, place: string, content: string) {
  if (!passes(call, place, content)) refuseWords()
  keep(call, place, content, [])
}
