import type { CirclePostDetail } from '@/apis/records/circle'
import { isUnnamed, lessonLink, smallTargetPlans, type PostCardFace } from '@/components/posts/postCards'
import { FORUM } from '@/services/posts/post'

interface PostBody {
  picked: boolean
  pictures: string[]
  card?: PostCardFace
  /** It is a small target's check-in, and says so. */
  tagged?: boolean
}

const CAMP_LESSON = 8

function lessonCard({ resourcePojo: lesson, resourceType = 0, resourceId = 0 }: CirclePostDetail) {
  if (!lesson || isUnnamed(lesson.subtypeOfResource)) return undefined
  const id = resourceType === CAMP_LESSON ? (lesson.id ?? resourceId) : resourceId
  return {
    picture: lesson.columnShareImg ?? '',
    name: lesson.curriculumName ?? '',
    note: lesson.columnName,
    link: lessonLink({ resourceType, resourceId: id, trainingId: lesson.trainingId }),
  }
}

/** What a post shows around its text. One that names a target outside the targets' forum shows nothing. */
export function bodyOf(post: CirclePostDetail): PostBody | undefined {
  const picked = Number(post.picked) === 1
  const pictures = post.imageList ?? []
  if (post.goalId && post.forumId === FORUM.SMALL_TARGET) {
    const target = post.learningPlanCateVO ?? undefined
    const card = target && {
      picture: target.lightImg ?? '',
      name: target.name ?? '',
      small: true,
      link: smallTargetPlans,
    }
    return { picked: false, pictures, card, tagged: true }
  }
  if (post.resourceId) return { picked, pictures: [], card: lessonCard(post) }
  return post.goalId ? undefined : { picked, pictures }
}
