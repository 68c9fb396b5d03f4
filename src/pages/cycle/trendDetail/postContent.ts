import { FORUM, type CirclePostDetail } from '@/apis/records/circle'
import {
  hidesLessonCard,
  getLessonLink,
  smallTargetPlansLink,
  type ResourceCard,
} from '@/components/posts/resourceCards'

/** What a post shows besides its text. */
interface PostContent {
  isFeatured: boolean
  pictures: string[]
  card?: ResourceCard
  /** The post is a check-in for a small target (小目标), and has a link to the small targets. */
  hasSmallTargetTag?: boolean
}

const CAMP_LESSON_TYPE = 8

/** Returns `undefined` if nothing of the post may be shown: it is a check-in, but in the wrong forum. */
export function getPostContent(post: CirclePostDetail): PostContent | undefined {
  const isFeatured = Number(post.picked) === 1
  const pictures = post.imageList ?? []
  if (post.goalId && post.forumId === FORUM.SMALL_TARGET) {
    return { isFeatured: false, pictures, card: createSmallTargetCard(post), hasSmallTargetTag: true }
  }
  if (post.resourceId) return { isFeatured, pictures: [], card: createLessonCard(post) }
  if (post.goalId) return undefined
  return { isFeatured, pictures }
}

function createSmallTargetCard({ learningPlanCateVO: target }: CirclePostDetail): ResourceCard | undefined {
  if (!target) return undefined
  return { picture: target.lightImg ?? '', name: target.name ?? '', isSmall: true, link: smallTargetPlansLink }
}

function createLessonCard(post: CirclePostDetail): ResourceCard | undefined {
  const { resourcePojo: lesson, resourceType = 0, resourceId = 0 } = post
  if (!lesson || hidesLessonCard(lesson.subtypeOfResource)) return undefined
  const lessonId = resourceType === CAMP_LESSON_TYPE ? (lesson.id ?? resourceId) : resourceId
  return {
    picture: lesson.columnShareImg ?? '',
    name: lesson.curriculumName ?? '',
    note: lesson.columnName,
    link: getLessonLink({ resourceType, resourceId: lessonId, trainingId: lesson.trainingId }),
  }
}
