import { computed } from 'vue'
import { AUTHOR_RELATION } from '@/apis/records/circle'
import { isFeatured } from './management'
import { isFlagSet } from './serverValues'
import type { Thread } from './useThread'

/** Whether the user may manage the homework, as its author or as a moderator of the learning circle. */
export function useManagementRights({ post, rootComment, access }: Thread) {
  const canModerate = computed(() => isFlagSet(post.value?.isCaretaker))
  const isHomeworkAuthor = computed(() => post.value?.attentionType === AUTHOR_RELATION.SELF)
  const isHomeworkFeatured = computed(() => isFeatured(post.value))
  /** Whether the user can feature, hide or delete the homework here. The page of a single comment doesn't show it. */
  const canManageHomework = computed(() => {
    const showsHomework = !access.removedMessage.value && !rootComment.value
    return showsHomework && (isHomeworkAuthor.value || canModerate.value)
  })
  return { canModerate, isHomeworkAuthor, isHomeworkFeatured, canManageHomework }
}
export type ManagementRights = ReturnType<typeof useManagementRights>
