import { FORUM_ID, POST_LESSON_TYPE, type CirclePostDetail } from '@/apis/records/circle'
import { getLessonLink, smallTargetPlansLink } from '@/components/posts/postLinks'
import { isLessonCardHidden, type ResourceCard } from '@/components/posts/resourceCards'

interface PostContent {
  text?: string
  /** Whether moderators have marked the post as particularly good. */
  isFeatured: boolean
  pictures: string[]
  /** Shows the lesson or small target that the post is about, and links to it. */
  card?: ResourceCard
  /** If true, the page also shows a link to the page of all small targets. */
  hasSmallTargetTag?: boolean
}

/**
 * Whether the author has checked in for a small target (小目标), a habit that users practice every day. The server also
 * calls small targets "goals" and "plans".
 */
export const isCheckIn = ({ goalId }: Pick<CirclePostDetail, 'goalId'>) => Number(goalId) > 0

/**
 * Returns what the page shows of a post. The result is `undefined` for a check-in that is neither in the forum for
 * small targets nor about a lesson: of such a post, only the author and the comments are shown.
 */
export function getPostContent(post: CirclePostDetail): PostContent | undefined {
  const text = post.postContent
  const pictures = post.imageList ?? []
  const isFeatured = Number(post.picked) === 1

  const isInSmallTargetForum = post.forumId === FORUM_ID.GOAL
  if (isCheckIn(post) && isInSmallTargetForum) {
    // Check-ins can't be featured.
    return { text, isFeatured: false, pictures, card: createSmallTargetCard(post), hasSmallTargetTag: true }
  }
  const isAboutLesson = Boolean(post.resourceId)
  // Such posts show no pictures, even if the lesson has no card.
  if (isAboutLesson) return { text, isFeatured, pictures: [], card: createLessonCard(post) }
  if (isCheckIn(post)) return undefined
  return { text, isFeatured, pictures }
}

function createSmallTargetCard({ learningPlanCateVO: smallTarget }: CirclePostDetail): ResourceCard | undefined {
  if (!smallTarget) return undefined
  return {
    picture: smallTarget.lightImg ?? '',
    name: smallTarget.name ?? '',
    isCompact: true,
    link: smallTargetPlansLink,
  }
}

function createLessonCard(post: CirclePostDetail): ResourceCard | undefined {
  const { resourcePojo: lesson, resourceType = 0, resourceId = 0 } = post
  if (!lesson || isLessonCardHidden(lesson.subtypeOfResource)) return undefined
  // The page of a camp lesson needs the `id` of the lesson. All other pages need the `resourceId` of the post.
  const isCampLesson = resourceType === POST_LESSON_TYPE.CAMP_LESSON
  const lessonId = isCampLesson ? (lesson.id ?? resourceId) : resourceId
  return {
    picture: lesson.columnShareImg ?? '',
    name: lesson.curriculumName ?? '',
    note: lesson.columnName,
    link: getLessonLink({ resourceType, resourceId: lessonId, trainingId: lesson.trainingId }),
  }
}
