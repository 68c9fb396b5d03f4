import type { CircleDraft } from '@/apis/records/circle'
import { refusedWordsIn, refuseWords } from '../world/circle/conduct'
import type { Call, Said } from '../core/family'
import { slice } from '../core/world'

/** Texts that aren't published: saved by their writer, or refused for their words. One a member and place. */
const drafts = slice(() => new Map<string, Said<CircleDraft>>())
const keyOf = ({ me }: Call, place: string) => `${me().userId} ${place}`

export const draftAt = (call: Call, place: string) => drafts(call.world).get(keyOf(call, place)) ?? null

/** Keeps the text, and refuses it if its words aren't allowed. */
export function keepDraft(call: Call, place: string, content: string) {
  const sensitiveWord = refusedWordsIn(content)
  drafts(call.world).set(keyOf(call, place), { content, sensitiveWord, commentId: call.world.id() })
  if (sensitiveWord.length) refuseWords()
}

/** Lets a text through and drops its draft, or refuses it and keeps it as the draft. */
export function passText(call: Call, place: string, content: string) {
  keepDraft(call, place, content)
  drafts(call.world).delete(keyOf(call, place))
}
