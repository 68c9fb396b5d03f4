import { FORUM_ID, POST_LESSON_TYPE, type CirclePostDetail } from '@/apis/records/circle'
import { getLessonLink, smallTargetPlansLink } from '@/components/posts/postLinks'
import { isLessonCardHidden, type ResourceCard } from '@/components/posts/resourceCards'

/** What a post shows besides its text. */
interface PostContent {
  isFeatured: boolean
  pictures: string[]
  /** Links to the lesson or small target that the post is about. */
  card?: ResourceCard
  /** Shows a second link, to the page of all small targets. */
  hasSmallTargetTag?: boolean
}

/**
 * Small targets (小目标) are habits that users practice and check in for every day. Returns `undefined` if nothing of the
 * post may be shown, which is the case for a check-in outside the forum for small targets.
 */
export function getPostContent(post: CirclePostDetail): PostContent | undefined {
  const isFeatured = Number(post.picked) === 1
  const pictures = post.imageList ?? []
  const isCheckIn = Boolean(post.goalId)

  if (isCheckIn && post.forumId === FORUM_ID.GOAL) {
    return { isFeatured: false, pictures, card: createSmallTargetCard(post), hasSmallTargetTag: true }
  }
  if (post.resourceId) return { isFeatured, pictures: [], card: createLessonCard(post) }
  if (isCheckIn) return undefined
  return { isFeatured, pictures }
}

function createSmallTargetCard({ learningPlanCateVO: target }: CirclePostDetail): ResourceCard | undefined {
  if (!target) return undefined
  return { picture: target.lightImg ?? '', name: target.name ?? '', isSmall: true, link: smallTargetPlansLink }
}

function createLessonCard(post: CirclePostDetail): ResourceCard | undefined {
  const { resourcePojo: lesson, resourceType = 0, resourceId = 0 } = post
  if (!lesson || isLessonCardHidden(lesson.subtypeOfResource)) return undefined
  const lessonId = resourceType === POST_LESSON_TYPE.CAMP_LESSON ? (lesson.id ?? resourceId) : resourceId
  return {
    picture: lesson.columnShareImg ?? '',
    name: lesson.curriculumName ?? '',
    note: lesson.columnName,
    link: getLessonLink({ resourceType, resourceId: lessonId, trainingId: lesson.trainingId }),
  }
}
