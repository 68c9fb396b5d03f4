import { shallowRef } from 'vue'
import { moderateMessage } from '@/apis/lessons'
import { MESSAGE_SOURCE, type LessonMessage } from '@/apis/records/lessonMessages'
import { useAction, type PagedListState } from '@/composables'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { messageTitle } from '@/services/handovers/learning'
import { STATUS_CHANGES, type MessageAction, type StatusAction } from './messageActions'
import type { MessageBoardLesson } from './messageBoardLesson'

export type MessageAuthor = Pick<LessonMessage, 'messageUserId' | 'nickName'>

/** Lets moderators comment on the messages about a lesson, feature or hide them, and block their authors. */
export function useModeration(lesson: MessageBoardLesson, list: PagedListState<LessonMessage>) {
  const { pkId, type, isProgrammeLesson } = lesson
  const source = isProgrammeLesson ? MESSAGE_SOURCE.PROGRAMME : MESSAGE_SOURCE.LESSON
  /** The author for whom `BlockDialog` is open. */
  const authorToBlock = shallowRef<MessageAuthor>()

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
    const change = STATUS_CHANGES[action]
    await moderateMessage({ source, homeworkId, type: change.type })
    toast(change.successText)
    list.updateRow(homeworkId, change.newFields)
    // Hidden messages stay in the list, but aren't shown. If none is left on screen, others have to be loaded.
    const areAllHidden = list.rows.value.every(({ shield }) => shield)
    if (areAllHidden) await list.reload()
  }

  return { moderate, authorToBlock }
}
