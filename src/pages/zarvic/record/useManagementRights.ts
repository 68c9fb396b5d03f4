import { computed } from 'vue'
import { AUTHOR_RELATION } from '@/apis/records/circle'
import { isFlagSet } from './comments'
import { FEATURED } from './management'
import type { Thread } from './useThread'

/** Whether the user may manage the homework, as its author or as a moderator of the learning circle. */
export function useManagementRights({ post, rootComment, removedMessage }: Thread) {
  const canModerate = computed(() => isFlagSet(post.value?.isCaretaker))
  const isHomeworkAuthor = computed(() => post.value?.attentionType === AUTHOR_RELATION.SELF)
  const isFeatured = computed(() => post.value?.picked === FEATURED)
  /** Whether the user can feature, hide or delete the homework here. The page of a single comment doesn't show it. */
  const canManageHomework = computed(() => {
    const showsHomework = !removedMessage.value && !rootComment.value
    return showsHomework && (isHomeworkAuthor.value || canModerate.value)
  })
  return { canModerate, isHomeworkAuthor, isFeatured, canManageHomework }
}
export type ManagementRights = ReturnType<typeof useManagementRights>
