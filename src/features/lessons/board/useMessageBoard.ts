import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { getTeamHomeworkFunction, getUserLeaveMessage } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessonMessages'
import { useAction, usePagedList } from '@/composables'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { messageTitle } from '@/services/handovers/learning'
import { DEFAULT_SORT, type BoardSort } from './boardSorts'
import { STATUS_CHANGES, type MessageAction, type StatusAction } from './messageActions'
import { useLikeAction } from './useLikeAction'

export interface MessageBoardLesson {
  /** The lesson's id. */
  pkId: number | string
  /** The server's name for the kind of lesson, such as `team`. */
  type: string
  /** The lesson belongs to the class programme, whose messages the server keeps apart. */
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
  const sort = shallowRef<BoardSort>(DEFAULT_SORT)
  /** The message whose author a moderator is about to block. */
  const authorToBlock = shallowRef<LessonMessage>()

  const list = usePagedList<LessonMessage, BoardSort['messageOrder']>({
    size: 20,
    getKey: ({ homeworkId }) => homeworkId,
    getFilter: () => sort.value.messageOrder,
    load: async ({ page, size, filter: order }) => {
      const response = await getUserLeaveMessage({ pkId, type, currentPage: page, pageSize: size, order })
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

  const like = useLikeAction(lesson, list)

  const moderate = useAction(
    async (action: MessageAction, message: LessonMessage) => {
      if (action === 'block') authorToBlock.value = message
      else if (action === 'comment') await openCommentPage(message)
      else await changeStatus(action, message)
    },
    // Moderators can go on to the next message while the server is still processing this one.
    { getLockKey: (_, { homeworkId }) => homeworkId },
  )

  function openCommentPage({ homeworkId }: LessonMessage) {
    messageTitle.set('写点评') // The title of the page that opens.
    // That page expects the source of the message in a parameter with the name `zarvic`.
    return push('pages/home/replyMessage/replyMessage', { homeworkId, zarvic: source, id: pkId, type })
  }

  async function changeStatus(action: StatusAction, { homeworkId }: LessonMessage) {
    const { actionCode, successText, newFields } = STATUS_CHANGES[action]
    // Despite its name, this endpoint changes the message. Its `type` is the action.
    await getTeamHomeworkFunction({ source, homeworkId, type: actionCode })
    toast(successText)
    list.updateRow(homeworkId, newFields)
    // Hidden messages stay in the list, but aren't shown. If none is left on screen, others have to be loaded.
    const areAllHidden = list.rows.value.every(({ shield }) => shield)
    if (areAllHidden) await list.reload()
  }

  return { list, sort, changeSort, authorToBlock, like, moderate }
}
