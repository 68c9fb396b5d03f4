import { FORUM, type PostResource, type CirclePost } from '@/apis/records/circle'
import type { Params } from '@/navigation'
import { getContentRoute, type ContentKind, type ContentKindByCode } from '@/services/content'
import { newTenThousand } from '@/utils/numbers'

/** A page that a post links to. */
export interface PostLink {
  path: string
  query: Params
  /** Only users who are logged in and have given a phone number may open the page. */
  requiresLoginAndPhone?: boolean
}

/** Shows and links what a post is about: a lesson, a self-check, a small target or the diet diary. */
export interface ResourceCard {
  picture: string
  isSmall?: boolean
  name: string
  note?: string
  link?: PostLink
}

/** The pages report where their users come from. */
const SOURCE = { CIRCLE: 6 }

const SMALL_TARGET_PAGE = 'pages/home/smallTarget/SmallTarget'
/** The page of all small targets. */
export const smallTargetsLink: PostLink = {
  path: SMALL_TARGET_PAGE,
  query: { source: SOURCE.CIRCLE },
  requiresLoginAndPhone: true,
}
/** The same page, opened at the user's own plans. */
export const smallTargetPlansLink: PostLink = {
  path: SMALL_TARGET_PAGE,
  query: { source: SOURCE.CIRCLE, pageType: 2 },
  requiresLoginAndPhone: true,
}

/** The server's numbers for kinds of lessons, in `resourceType`. */
const LESSON_KINDS: ContentKindByCode = {
  1: 'course',
  2: 'article',
  3: 'audio',
  4: 'video',
  5: 'lecture',
  8: 'campLesson',
}
/** Lessons with these values of `subtypeOfResource` have no card. */
const SUBTYPES_WITHOUT_CARD = [10, 11]
export const hidesLessonCard = (subtype?: number) => SUBTYPES_WITHOUT_CARD.includes(Number(subtype))

/** The card of a post, if the post is about something that can be opened. */
export function getResourceCard(post: CirclePost, showLesson = true): ResourceCard | undefined {
  const resource = post.postResourceVo
  switch (post.forumId) {
    case FORUM.DIET:
      return {
        picture: '/static/study/diet_icon.png',
        isSmall: true,
        name: '饮食',
        link: { path: 'pages/dietPlan/dietHome/DietHome', query: { source: SOURCE.CIRCLE } },
      }
    case FORUM.SELF_CHECK:
      return {
        picture: '/static/study/self_table.png',
        isSmall: true,
        name: resource?.resourceName ?? '',
        link: getContentRoute('selfCheck', post.selfCheckInfoId || 1, {
          from: 'mutual',
          source: SOURCE.CIRCLE,
          promoteId: 0,
        }),
      }
    case FORUM.SMALL_TARGET:
      if (!resource) return undefined
      return {
        picture: resource.resourceImg ?? '',
        isSmall: true,
        name: resource.resourceName,
        link: smallTargetPlansLink,
      }
    case FORUM.HOMEWORK:
      if (!showLesson || !resource?.resourceShareImg || hidesLessonCard(resource.subtypeOfResource)) return undefined
      return {
        picture: resource.resourceShareImg,
        name: resource.resourceName,
        note: `${newTenThousand(resource.resourceNum ?? 0)}人学习`,
        link: getLessonLink(resource),
      }
  }
}

type Lesson = Pick<PostResource, 'resourceType' | 'resourceId' | 'trainingId'>
export function getLessonLink({ resourceType, resourceId, trainingId }: Lesson): PostLink | undefined {
  const kind = LESSON_KINDS[resourceType]
  if (!kind) return undefined
  const extraParams: Partial<Record<ContentKind, Params>> = {
    course: { order: 'desc' },
    audio: { order: 'desc' },
    campLesson: { trainingId },
  }
  return { ...getContentRoute(kind, resourceId, extraParams[kind]), requiresLoginAndPhone: true }
}
