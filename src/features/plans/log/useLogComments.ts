import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { planUserLogComment } from '@/apis/plans'
import type { PlanCheckIn } from '@/apis/records/plans'
import { createNewRowCheck, useTextSubmission } from '@/composables'
import { getUserName } from '@/store/session'
import { toList } from '@/utils/lists'
import { isSameText } from '@/utils/text'
import type { PlanLog } from './usePlanLog'

/**
 * The sheet in which the user comments on an entry of a plan's log. `requireMembership` runs before the sheet opens. It
 * returns whether the user may comment. If not, it tells the user why.
 */
export function useLogComments(log: PlanLog, requireMembership: () => boolean) {
  /** The entry that the user is commenting on. `undefined` while the sheet is closed. */
  const openEntry = shallowRef<PlanCheckIn>()
  /**
   * Returns the check-in whose comments are open. Only for the callbacks of the submission, which run while the sheet
   * is open: the user can't close it before a submission has ended, even if the app has to search for the comment after
   * a lost response.
   */
  const getOpenEntry = () => openEntry.value!

  const submission = useTextSubmission({
    verb: '发送',
    getDraftKey: () => openEntry.value && `checkInComment:${openEntry.value.id}`,
    send: (content, signal) => planUserLogComment({ id: getOpenEntry().id, content }, { signal }),
    // If the response is lost, the app loads the entry again, and looks for a new comment of the user with this text.
    lostResponseCheck: createNewRowCheck({
      getRowsBefore: () => toList(getOpenEntry().planCommentVOList),
      async fetchRows() {
        const entry = requireData(await log.fetchEntry(getOpenEntry().id))
        return toList(entry.planCommentVOList)
      },
      // The server sends no user ids with comments.
      matches: ({ nickname, content }, text: string) =>
        isSameText(nickname, getUserName()) && isSameText(content, text),
    }),
    onSuccess(content) {
      const { id } = getOpenEntry()
      closeSheet()
      log.updateRow(id, (row) => ({
        commentCount: (row.commentCount ?? 0) + 1,
        // In front, because the log only shows the first comments until the user expands them.
        planCommentVOList: [{ nickname: getUserName(), content }, ...toList(row.planCommentVOList)],
      }))
    },
  })

  function openSheet(entry: PlanCheckIn) {
    if (requireMembership()) openEntry.value = entry
  }
  function closeSheet() {
    openEntry.value = undefined
  }

  const commentBoxProps = computed(() => ({
    show: openEntry.value !== undefined,
    placeholder: `回复@${openEntry.value?.nickname ?? ''}`,
    submission,
  }))
  return { commentBoxProps, open: openSheet, close: closeSheet }
}
