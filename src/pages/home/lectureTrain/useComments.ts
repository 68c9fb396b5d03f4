import { reactive, ref, shallowRef } from 'vue'
import { required } from '@/apis/http'
import type { ActivityComment, LecturerItem } from '@/apis/records/campaigns'
import { getActivityCommentList, submitActivityComment } from '@/apis/study'
import { newAmong, usePaged, useWriter } from '@/habits'
import { passPhone } from '@/store/gate'
import { ownName } from '@/store/session'
import { placed, type Placed } from '@/utils/lists'
import { sameWords } from '@/utils/text'
import { wait } from '@/utils/wait'

export const LONGEST_COMMENT = 200
/** The server needs a moment before it lists a new comment. */
const SETTLE_MS = 300
const PAGE_SIZE = 20

/** The sheet with the comments on one contestant. */
export function useComments() {
  const shown = ref(false)
  const about = shallowRef<LecturerItem>()
  /** Totals that are newer than the contestants' rows. */
  const totals = reactive(new WeakMap<LecturerItem, number>())
  const subject = () => ({ lecturerId: about.value?.id, activityId: about.value?.activityId })

  const list = usePaged({
    now: false,
    size: PAGE_SIZE,
    key: (row: Placed<ActivityComment>) => row.place,
    async load({ page, size, isLatest }) {
      const answer = required(await getActivityCommentList({ currentPage: page, pageSize: size, ...subject() }))
      const comments = answer.activityCommentPojoList
      if (isLatest() && about.value && comments) totals.set(about.value, answer.total ?? 0)
      return { rows: placed(comments ?? [], page, size), total: comments && answer.total }
    },
  })

  const writer = useWriter({
    verb: '发送',
    about: () => (shown.value && about.value ? `contest:${about.value.activityId}:${about.value.id}` : undefined),
    hindrance(text) {
      if (!text) return '内容不能为空'
      return text.length > LONGEST_COMMENT ? '提交内容超过200字了！' : undefined
    },
    ...newAmong<string, ActivityComment>({
      shown: () => (list.busy.value || list.failure.value ? undefined : list.rows.value),
      async fetch() {
        await wait(SETTLE_MS)
        const newest = await getActivityCommentList({ currentPage: 1, pageSize: PAGE_SIZE, ...subject() })
        return newest?.activityCommentPojoList
      },
      size: PAGE_SIZE,
      key: ({ writeTime = 0 }) => writeTime,
      is: ({ nickName, commentContent }, text) => sameWords(nickName, ownName()) && sameWords(commentContent, text),
    }),
    send: (commentContent, signal) => submitActivityComment({ ...subject(), commentContent }, { signal }),
    async done() {
      await wait(SETTLE_MS)
      void list.reload({ toTop: true })
    },
  })

  function open(row: LecturerItem) {
    if (!passPhone()) return
    about.value = row
    shown.value = true
    void list.reload({ clear: true })
  }
  /** What is on its way needs its sheet, to come back to if it is refused. */
  function close() {
    if (!writer.locked.value) shown.value = false
  }

  const countOf = (row?: LecturerItem) => (row && (totals.get(row) ?? row.homeworkCount)) ?? 0
  return { shown, about, writer, list, open, close, countOf }
}
export type Comments = ReturnType<typeof useComments>
