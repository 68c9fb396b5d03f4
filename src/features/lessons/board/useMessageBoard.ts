import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { loadMessages } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessonMessages'
import { usePagedList } from '@/composables'
import { onReturn } from '@/navigation'
import { toList } from '@/utils/lists'
import { DEFAULT_SORT, type BoardSort } from './boardSorts'
import type { MessageBoardLesson } from './messageBoardLesson'
import { useLikeAction } from './useLikeAction'
import { useModeration } from './useModeration'

/**
 * The state of a `MessageBoard`: loads the messages about a lesson, and lets users like them and moderators manage
 * them. The server calls the id of a message `homeworkId`.
 */
export function useMessageBoard(lesson: MessageBoardLesson) {
  const { pkId, type } = lesson
  const sort = shallowRef<BoardSort>(DEFAULT_SORT)

  const list = usePagedList<LessonMessage, BoardSort['messageOrder']>({
    size: 20,
    getKey: ({ homeworkId }) => homeworkId,
    getFilter: () => sort.value.messageOrder,
    load: async ({ page, size, filter: order }) => {
      const response = await loadMessages({ pkId, type, currentPage: page, pageSize: size, order })
      const { userMessageList, homeworkAdmin } = requireData(response)
      // For teams, the server says once whether the user is a moderator. For gift packages, it says so in every row.
      return toList(userMessageList).map((message) => ({
        ...message,
        homeworkAdmin: homeworkAdmin ?? message.homeworkAdmin,
      }))
    },
  })
  // The user may have written a message or a comment on another page.
  onReturn(() => list.reload())

  function changeSort(newSort: BoardSort) {
    sort.value = newSort
    void list.reload()
  }

  const like = useLikeAction(lesson, list)
  const { moderate, authorToBlock } = useModeration(lesson, list)

  return { list, sort, changeSort, like, moderate, authorToBlock }
}
