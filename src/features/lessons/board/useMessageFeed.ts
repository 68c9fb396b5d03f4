import { shallowRef } from 'vue'
import { isRefusal, required } from '@/apis/http'
import type { FeedMessage } from '@/apis/records/lessons'
import { getTeamHomeworkFunction, getUserLeaveMessage, praiseLesson, saveZarvicMessageLike } from '@/apis/study'
import { useAction, usePaged } from '@/habits'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { reportLike } from '@/services/campaign'
import { passGate } from '@/store/gate'
import { operations, type Operation } from './feedMessage'
import { sorts, type Sort } from './sorts'

export function useMessageFeed(lesson: { pkId: number | string; type: string; ofProgramme?: boolean }) {
  const { pkId, type, ofProgramme } = lesson
  const source = ofProgramme ? 2 : 1
  const sort = shallowRef<Sort>(sorts[0])
  const blocking = shallowRef<FeedMessage>()
  const list = usePaged<FeedMessage, string>({
    size: 20,
    key: ({ homeworkId }) => homeworkId,
    filter: () => sort.value.word,
    load: async ({ page, size, filter }) => {
      const { userMessageList, homeworkAdmin } = required(
        await getUserLeaveMessage({
          pkId,
          type,
          currentPage: page,
          pageSize: size,
          order: filter,
        }),
      )
      // Team columns say once who looks after the messages, gift packages on every row.
      return (userMessageList ?? []).map((row) => ({ ...row, homeworkAdmin: homeworkAdmin ?? row.homeworkAdmin }))
    },
  })

  // Somebody may have written a message or a comment meanwhile.
  onReturn(() => list.reload())

  const like = useAction(
    async ({ homeworkId, messageUserIfBePraised, messageUserBePraisedCount = 0 }: FeedMessage) => {
      if (!passGate()) return
      if (messageUserIfBePraised) return toast('你已经点过赞了!')
      const liked = await (
        ofProgramme
          ? saveZarvicMessageLike({ messageId: homeworkId })
          : praiseLesson({ pkId: Number(pkId), homeworkId })
      ).catch((error) => {
        if (!isRefusal(error)) throw error
      })
      if (liked)
        list.update(homeworkId, { messageUserIfBePraised: 1, messageUserBePraisedCount: messageUserBePraisedCount + 1 })
      else {
        // An earlier like may have arrived without an answer, or come from another phone.
        await list.reload()
        if (list.failure.value) return // it has said so, and nobody knows about the like
        const row = list.rows.value.find((one) => one.homeworkId === homeworkId)
        if (!row?.messageUserIfBePraised) return toast('点赞失败')
      }
      reportLike()
    },
    { row: ({ homeworkId }) => homeworkId },
  )

  const operate = useAction(
    async (what: Operation, message: FeedMessage) => {
      const { homeworkId } = message
      if (what === 'block') blocking.value = message
      else if (what === 'comment') {
        storage.set('messageTitle', '写点评')
        await push('pages/home/replyMessage/replyMessage', { homeworkId, zarvic: source, id: pkId, type })
      } else {
        const { code, said, now } = operations[what]
        await getTeamHomeworkFunction({ source, homeworkId, type: code })
        toast(said)
        list.update(homeworkId, now)
        if (list.rows.value.every(({ shield }) => shield)) await list.reload()
      }
    },
    { row: (_, { homeworkId }) => homeworkId },
  )

  return {
    list,
    sort,
    blocking,
    like,
    operate,
    choose(chosen: Sort) {
      sort.value = chosen
      void list.reload()
    },
  }
}
