import { reactive, ref, shallowRef } from 'vue'
import { required } from '@/apis/http'
import type { ActivityComment, LecturerItem } from '@/apis/records/campaigns'
import { getActivityCommentList, submitActivityComment } from '@/apis/study'
import { useAction, usePaged } from '@/habits'
import { toast } from '@/platform/feedback'
import { passPhone } from '@/store/gate'
import { placed, type Placed } from '@/utils/lists'
import { wait } from '@/utils/wait'

export const LONGEST_COMMENT = 200
/** The server needs a moment before it lists a new comment. */
const SETTLE_MS = 300

/** The sheet with the comments on one contestant. */
export function useComments() {
  const shown = ref(false)
  const about = shallowRef<LecturerItem>()
  const text = ref('')
  /** Totals that are newer than the contestants' rows. */
  const totals = reactive(new WeakMap<LecturerItem, number>())
  const subject = () => ({ lecturerId: about.value?.id, activityId: about.value?.activityId })

  const list = usePaged({
    now: false,
    size: 20,
    key: (row: Placed<ActivityComment>) => row.place,
    async load({ page, size, isLatest }) {
      const answer = required(await getActivityCommentList({ currentPage: page, pageSize: size, ...subject() }))
      const comments = answer.activityCommentPojoList
      if (isLatest() && about.value && comments) totals.set(about.value, answer.total ?? 0)
      return { rows: placed(comments ?? [], page, size), total: comments && answer.total }
    },
  })

  function open(row: LecturerItem) {
    if (!passPhone()) return
    about.value = row
    shown.value = true
    void list.reload({ clear: true })
  }

  const send = useAction(async () => {
    const typed = text.value
    if (!typed.trim()) return toast('内容不能为空')
    if (typed.length > LONGEST_COMMENT) return toast('提交内容超过200字了！')
    await submitActivityComment({ ...subject(), commentContent: typed })
    await wait(SETTLE_MS)
    if (text.value === typed) text.value = ''
    void list.reload({ toTop: true })
  })

  const countOf = (row?: LecturerItem) => (row && (totals.get(row) ?? row.homeworkCount)) ?? 0
  return { shown, about, text, list, open, send, countOf }
}
export type Comments = ReturnType<typeof useComments>
