import { watch } from 'vue'
import type { HomeworkCommentRow } from './comments'
import type { CommentSheetState } from './useCommentSheet'
import type { FishGift } from './useFishGift'
import type { Thread } from './useThread'
import type { SheetName, ThreadActions } from './useThreadActions'

/** Which sheet is open. */
export interface SheetMemory {
  name?: SheetName
  /** The comment or reply that the user answers. */
  answeredRow?: HomeworkCommentRow
}

/**
 * Remembers which sheet is open in `memory`, which belongs to the page. The page temporarily removes the homework, for
 * example because the login has ended. When the homework is back, this opens the same sheet again.
 */
export function useSheetRestoration(
  memory: SheetMemory,
  { post }: Thread,
  { sheet }: ThreadActions,
  { answeredRow, openCommentSheet }: CommentSheetState,
  { openFishSheet }: FishGift,
) {
  const previousSheet = { ...memory }
  watch(
    post,
    () => {
      if (previousSheet.name === 'comment') openCommentSheet(previousSheet.answeredRow)
      if (previousSheet.name === 'fish') void openFishSheet()
    },
    { once: true },
  )
  watch(sheet, (name) => {
    memory.name = name
    memory.answeredRow = name && answeredRow.value
  })
}
