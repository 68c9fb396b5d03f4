import { computed } from 'vue'
import { AUTHOR_RELATION } from '@/apis/records/circle'
import { isFlagSet } from './comments'
import type { Thread } from './useThread'

/** Who the user is for the homework: the author, or a moderator of the learning circle. */
export function useManagementRights({ post, root, removedMessage }: Thread) {
  const canModerate = computed(() => isFlagSet(post.value?.isCaretaker))
  const isHomeworkAuthor = computed(() => post.value?.attentionType === AUTHOR_RELATION.SELF)
  const isFeatured = computed(() => post.value?.picked === 1)
  /** Whether the page shows the homework, and the user may feature, hide or delete it. */
  const canManageHomework = computed(() => {
    const showsHomework = !removedMessage.value && !root.value
    return showsHomework && (isHomeworkAuthor.value || canModerate.value)
  })
  return { canModerate, isHomeworkAuthor, isFeatured, canManageHomework }
}
export type ManagementRights = ReturnType<typeof useManagementRights>
