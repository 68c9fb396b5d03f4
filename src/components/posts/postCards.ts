import type { PostResource, CirclePost } from '@/apis/records/circle'
import type { Params } from '@/navigation'
import { contentLink, type ContentKind, type Numbering } from '@/services/content'
import { FORUM } from '@/services/posts/post'
import { newTenThousand } from '@/utils/numbers'

/** A page to open, and whether only members with a phone number may. */
export interface PostLink {
  path: string
  query: Params
  gated?: boolean
}
export interface PostCardFace {
  picture: string
  small?: boolean
  name: string
  note?: string
  link?: PostLink
}

const SMALL_TARGET = 'pages/home/smallTarget/SmallTarget'
export const smallTargets: PostLink = { path: SMALL_TARGET, query: { source: 6 }, gated: true }
export const smallTargetPlans: PostLink = { path: SMALL_TARGET, query: { source: 6, pageType: 2 }, gated: true }

const LESSONS: Numbering = { 1: 'course', 2: 'article', 3: 'audio', 4: 'video', 5: 'lecture', 8: 'campLesson' }
type Lesson = Pick<PostResource, 'resourceType' | 'resourceId' | 'trainingId'>
export function lessonLink({ resourceType, resourceId, trainingId }: Lesson): PostLink | undefined {
  const kind = LESSONS[resourceType]
  const more: Partial<Record<ContentKind, Params>> = {
    course: { order: 'desc' },
    audio: { order: 'desc' },
    campLesson: { trainingId },
  }
  return kind && { ...contentLink(kind, resourceId, more[kind]), gated: true }
}
/** Kinds of lessons that keep their card to themselves. */
const UNNAMED = [10, 11]
export const isUnnamed = (subtype?: number) => UNNAMED.includes(Number(subtype))

/** What stands behind a post, as a card under its text. */
export function cardOf(post: CirclePost, showLesson = true): PostCardFace | undefined {
  const behind = post.postResourceVo
  switch (post.forumId) {
    case FORUM.DIET:
      return {
        picture: '/static/study/diet_icon.png',
        small: true,
        name: '饮食',
        link: { path: 'pages/dietPlan/dietHome/DietHome', query: { source: 6 } },
      }
    case FORUM.SELF_CHECK: {
      const query = { from: 'mutual', source: 6, promoteId: 0 }
      return {
        picture: '/static/study/self_table.png',
        small: true,
        name: behind?.resourceName ?? '',
        link: contentLink('selfCheck', post.selfCheckInfoId || 1, query),
      }
    }
    case FORUM.SMALL_TARGET:
      return behind
        ? {
            picture: behind.resourceImg ?? '',
            small: true,
            name: behind.resourceName,
            link: smallTargetPlans,
          }
        : undefined
    case FORUM.HOMEWORK: {
      if (!showLesson || !behind?.resourceShareImg || isUnnamed(behind.subtypeOfResource)) return undefined
      return {
        picture: behind.resourceShareImg,
        name: behind.resourceName,
        note: `${newTenThousand(behind.resourceNum ?? 0)}人学习`,
        link: lessonLink(behind),
      }
    }
  }
}
