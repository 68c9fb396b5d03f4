import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { getTeamHomeworkFunction, getUserLeaveMessage } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessons'
import { useAction, usePagedList } from '@/composables'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { messageTitle } from '@/services/handovers/learning'
import { boardSorts, type BoardSort } from './boardSorts'
import { STATUS_CHANGES, type MessageAction } from './messageActions'
import { useMessageLikes } from './useMessageLikes'

export interface MessageBoardLesson {
  /** The lesson's id, and the server's name for its kind. */
  pkId: number | string
  type: string
  /** The lesson belongs to the branded programme, whose messages the server keeps apart. */
  isProgrammeLesson?: boolean
}

/** How the server numbers the two kinds of messages. */
const MESSAGE_SOURCE = { LESSON: 1, PROGRAMME: 2 }

/**
 * Loads the messages about a lesson, and lets users like them and moderators manage them. The server calls the id of a
 * message `homeworkId`.
 */
export function useMessageBoard(lesson: MessageBoardLesson) {
  const { pkId, type, isProgrammeLesson } = lesson
  const source = isProgrammeLesson ? MESSAGE_SOURCE.PROGRAMME : MESSAGE_SOURCE.LESSON
  const sort = shallowRef<BoardSort>(boardSorts[0])
  /** The message whose author a moderator is about to block. */
  const messageToBlock = shallowRef<LessonMessage>()

  const list = usePagedList<LessonMessage, BoardSort['messageOrder']>({
    size: 20,
    getKey: ({ homeworkId }) => homeworkId,
    getFilter: () => sort.value.messageOrder,
    load: async ({ page, size, filter }) => {
      const response = await getUserLeaveMessage({ pkId, type, currentPage: page, pageSize: size, order: filter })
      const { userMessageList, homeworkAdmin } = requireData(response)
      // For teams, the server says once whether the user is a moderator. For gift packages, it says so in every row.
      return (userMessageList ?? []).map((row) => ({ ...row, homeworkAdmin: homeworkAdmin ?? row.homeworkAdmin }))
    },
  })
  // The user may have written a message or a comment on another page.
  onReturn(() => list.reload())

  function changeSort(newSort: BoardSort) {
    sort.value = newSort
    void list.reload()
  }

  const moderate = useAction(
    async (action: MessageAction, message: LessonMessage) => {
      const { homeworkId } = message
      if (action === 'block') {
        messageToBlock.value = message
        return
      }
      if (action === 'comment') {
        messageTitle.set('写点评')
        await push('pages/home/replyMessage/replyMessage', { homeworkId, zarvic: source, id: pkId, type })
        return
      }
      const { code, successText, newFields } = STATUS_CHANGES[action]
      await getTeamHomeworkFunction({ source, homeworkId, type: code })
      toast(successText)
      list.updateRow(homeworkId, newFields)
      // Hidden messages stay in the list, but aren't shown. If none is left on screen, others have to be loaded.
      const areAllHidden = list.rows.value.every(({ shield }) => shield)
      if (areAllHidden) await list.reload()
    },
    { getLockKey: (_, { homeworkId }) => homeworkId },
  )

  return { list, sort, changeSort, messageToBlock, like: useMessageLikes(lesson, list), moderate }
}
