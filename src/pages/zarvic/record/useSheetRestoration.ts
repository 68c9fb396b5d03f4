import { watch } from 'vue'
import type { HomeworkCommentRow } from './comments'
import type { CommentSheetState } from './useCommentSheet'
import type { FishGift } from './useFishGift'
import type { Thread } from './useThread'
import type { SheetName, ThreadActions } from './useThreadActions'

/** The sheet that is open, if any. */
export interface SheetMemory {
  name?: SheetName
  /** The comment or reply that the user is replying to. */
  parentRow?: HomeworkCommentRow
}

/**
 * Opens the same sheet again after the homework had to disappear from the page for a while, for example because the
 * login has expired. The page keeps `memory` in the meantime.
 */
export function useSheetRestoration(
  memory: SheetMemory,
  { post }: Thread,
  { sheet }: ThreadActions,
  { parentRow, openCommentSheet }: CommentSheetState,
  { openFishSheet }: FishGift,
) {
  const previousSheet = { ...memory }
  watch(
    post,
    () => {
      if (previousSheet.name === 'comment') openCommentSheet(previousSheet.parentRow)
      if (previousSheet.name === 'fish') void openFishSheet()
    },
    { once: true },
  )
  watch(sheet, (name) => {
    memory.name = name
    memory.parentRow = name && parentRow.value
  })
}
