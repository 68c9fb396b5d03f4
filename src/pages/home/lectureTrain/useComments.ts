import { reactive, ref, shallowRef, type Ref } from 'vue'
import { getActivityCommentList, submitActivityComment } from '@/apis/campaigns'
import { requireData } from '@/apis/http'
import type { ActivityComment, LecturerItem } from '@/apis/records/storytellingContest'
import { createNewRowCheck, usePagedList, useTextSubmission } from '@/composables'
import { requirePhone } from '@/store/gate'
import { getUserName } from '@/store/session'
import { numberRows, type Numbered } from '@/utils/lists'
import { isSameText } from '@/utils/text'
import { wait } from '@/utils/wait'

export type Comments = ReturnType<typeof useComments>

export const MAX_COMMENT_LENGTH = 200
/** The server's list contains a new comment only after a moment. */
const SERVER_DELAY_MS = 300
const PAGE_SIZE = 20

/** The sheet with the comments on a contestant's story, in which the user can also write one. */
export function useComments() {
  const isOpen = ref(false)
  /**
   * The contestant whose comments the sheet shows. Kept when the sheet closes, because it is still visible while it
   * fades out.
   */
  const contestant = shallowRef<LecturerItem>()
  const list = useCommentList(contestant)
  const submission = useStoryCommentSubmission(contestant, isOpen, list)

  function open(newContestant: LecturerItem) {
    if (!requirePhone()) return
    contestant.value = newContestant
    isOpen.value = true
    void list.reload({ clear: true })
  }
  function close() {
    // The sheet stays open while a comment is being submitted, so that the user can change the comment if the server
    // rejects it.
    const isSubmitting = submission.isLocked.value
    if (!isSubmitting) isOpen.value = false
  }

  return { isOpen, contestant, submission, list, open, close }
}

const toContestantFields = (contestant?: LecturerItem) => ({
  lecturerId: contestant?.id,
  activityId: contestant?.activityId,
})

type SelectedContestant = Readonly<Ref<LecturerItem | undefined>>

function useCommentList(selectedContestant: SelectedContestant) {
  /**
   * The number of comments on each story, from the responses with the comments. The list of contestants also contains
   * the number, but is older. The keys are objects and not ids, so a reloaded list of contestants replaces these
   * numbers.
   */
  const latestCounts = reactive(new WeakMap<LecturerItem, number>())

  const list = usePagedList({
    immediate: false,
    size: PAGE_SIZE,
    getKey: (row: Numbered<ActivityComment>) => row.rowNumber, // Comments have no id.
    async load({ page, size, isLatest }) {
      const contestant = selectedContestant.value
      const fields = { currentPage: page, pageSize: size, ...toContestantFields(contestant) }
      const response = requireData(await getActivityCommentList(fields))
      const comments = response.activityCommentPojoList
      // Without the comments, the total doesn't count either.
      if (!comments) return { rows: [] }
      if (isLatest() && contestant) latestCounts.set(contestant, response.total ?? 0)
      return { rows: numberRows(comments, page, size), total: response.total }
    },
  })

  function getCommentCount(contestant?: LecturerItem): number {
    if (!contestant) return 0
    // Despite its name, `homeworkCount` is the number of comments.
    return latestCounts.get(contestant) ?? contestant.homeworkCount ?? 0
  }
  return { ...list, getCommentCount }
}

function useStoryCommentSubmission(
  contestant: SelectedContestant,
  isOpen: Readonly<Ref<boolean>>,
  list: ReturnType<typeof useCommentList>,
) {
  return useTextSubmission({
    verb: '发送',
    getDraftKey() {
      if (!isOpen.value || !contestant.value) return undefined
      return `contest:${contestant.value.activityId}:${contestant.value.id}`
    },
    validate(text) {
      if (!text) return '内容不能为空'
      return text.length > MAX_COMMENT_LENGTH ? `提交内容超过${MAX_COMMENT_LENGTH}字了！` : undefined
    },
    lostResponseCheck: createNewRowCheck<string, ActivityComment>({
      getRowsBefore() {
        const isListCurrent = !list.isFetching.value && !list.error.value
        return isListCurrent ? list.rows.value : undefined
      },
      async fetchRows() {
        await wait(SERVER_DELAY_MS)
        const fields = { currentPage: 1, pageSize: PAGE_SIZE, ...toContestantFields(contestant.value) }
        const response = await getActivityCommentList(fields)
        return response?.activityCommentPojoList
      },
      pageSize: PAGE_SIZE,
      // A new comment changes the row numbers of the others, but not their times.
      getKey: ({ writeTime = 0 }) => writeTime,
      matches: ({ nickName, commentContent }, text) =>
        isSameText(nickName, getUserName()) && isSameText(commentContent, text),
    }),
    send: (commentContent, signal) =>
      submitActivityComment({ ...toContestantFields(contestant.value), commentContent }, { signal }),
    async onSuccess() {
      await wait(SERVER_DELAY_MS)
      void list.reload({ scrollToTop: true })
    },
  })
}
