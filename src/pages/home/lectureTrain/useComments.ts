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
import { toContestantFields } from './contestant'

export type Comments = ReturnType<typeof useComments>

export const MAX_COMMENT_LENGTH = 200

/** The server's list contains a new comment only after a moment. */
const NEW_COMMENT_DELAY_MS = 300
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

type SelectedContestant = Readonly<Ref<LecturerItem | undefined>>

const fetchComments = (contestant: LecturerItem, page: number) =>
  getActivityCommentList({ currentPage: page, pageSize: PAGE_SIZE, ...toContestantFields(contestant) })

function useCommentList(selectedContestant: SelectedContestant) {
  /**
   * How many comments each contestant has, according to the latest response with comments. This is newer than the
   * number in the list of contestants. When that list is reloaded, it has new objects, for which there are no entries
   * here. So the new list's numbers count again.
   */
  const latestCounts = reactive(new WeakMap<LecturerItem, number>())

  const list = usePagedList({
    immediate: false,
    size: PAGE_SIZE,
    getKey: (row: Numbered<ActivityComment>) => row.rowNumber, // Comments have no id.
    async load({ page, size, isLatest }) {
      const contestant = selectedContestant.value!
      const { activityCommentPojoList: comments, total } = requireData(await fetchComments(contestant, page))
      if (!comments) return { rows: [] } // Without comments, the server's total has no meaning.
      if (isLatest()) latestCounts.set(contestant, total ?? 0)
      return { rows: numberRows(comments, page, size), total }
    },
  })

  function getCommentCount(contestant?: LecturerItem): number {
    if (!contestant) return 0
    // Despite its name, `homeworkCount` is the number of comments.
    return latestCounts.get(contestant) ?? contestant.homeworkCount ?? 0
  }
  return { ...list, getCommentCount }
}

type CommentList = ReturnType<typeof useCommentList>

function useStoryCommentSubmission(
  selectedContestant: SelectedContestant,
  isOpen: Readonly<Ref<boolean>>,
  list: CommentList,
) {
  return useTextSubmission({
    verb: '发送',
    getDraftKey() {
      const contestant = selectedContestant.value
      return isOpen.value && contestant ? `contest:${contestant.activityId}:${contestant.id}` : undefined
    },
    validate(text) {
      if (!text) return '内容不能为空'
      return text.length > MAX_COMMENT_LENGTH ? `提交内容超过${MAX_COMMENT_LENGTH}字了！` : undefined
    },
    lostResponseCheck: createCommentCheck(selectedContestant, list),
    send(commentContent, signal) {
      const fields = { ...toContestantFields(selectedContestant.value!), commentContent }
      return submitActivityComment(fields, { signal })
    },
    async onSuccess() {
      await wait(NEW_COMMENT_DELAY_MS)
      void list.reload({ scrollToTop: true })
    },
  })
}

/**
 * Returns a check that looks for a new comment after its response was lost: it searches the contestant's latest
 * comments.
 */
const createCommentCheck = (selectedContestant: SelectedContestant, list: CommentList) =>
  createNewRowCheck<string, ActivityComment>({
    getRowsBefore() {
      const isListCurrent = !list.isFetching.value && !list.error.value
      return isListCurrent ? list.rows.value : undefined
    },
    async fetchRows() {
      await wait(NEW_COMMENT_DELAY_MS)
      const response = await fetchComments(selectedContestant.value!, 1)
      return response?.activityCommentPojoList
    },
    pageSize: PAGE_SIZE,
    // A new comment changes the row numbers of the others, but not their times.
    getKey: ({ writeTime = 0 }) => writeTime,
    matches: ({ nickName, commentContent }, text) =>
      isSameText(nickName, getUserName()) && isSameText(commentContent, text),
  })
