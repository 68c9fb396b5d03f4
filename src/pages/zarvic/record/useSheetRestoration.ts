import { watch } from 'vue'
import type { CommentSheetState } from './useCommentSheet'
import type { Discussion, DiscussionProps } from './useDiscussion'
import type { FishGift } from './useFishGift'

/** Opens the sheet that was open when the discussion was removed, for example because the login had ended. */
export function useSheetRestoration(
  { openSheet }: DiscussionProps,
  { post, sheet }: Discussion,
  { target, openCommentSheet }: CommentSheetState,
  fishGift: FishGift,
) {
  const { kind: previousKind, row: previousRow } = openSheet
  watch(
    post,
    () => {
      if (previousKind === 'comment') openCommentSheet(previousRow)
      if (previousKind === 'fish') void fishGift.open()
    },
    { once: true },
  )
  watch(sheet, (kind) => {
    Object.assign(openSheet, { kind, row: kind && target.value })
  })
}
