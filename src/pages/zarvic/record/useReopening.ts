import { watch } from 'vue'
import type { Discussion, DiscussionProps } from './useDiscussion'
import type { FishGift } from './useFishGift'
import type { Writing } from './useWriting'

/** Whoever was writing when the discussion was taken away finds the same sheet open. */
export function useReopening(
  { opened }: DiscussionProps,
  { post, sheet }: Discussion,
  { target, write }: Writing,
  fish: FishGift,
) {
  const { kind, row } = opened
  watch(post, () => (kind === 'comment' ? write(row) : kind === 'fish' && fish.open()), { once: true })
  watch(sheet, (now) => Object.assign(opened, { kind: now, row: now && target.value }))
}
