import { FORUM, POST_LESSON_TYPE, type PostResource, type CirclePost } from '@/apis/records/circle'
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

/**
 * A card below a post that shows and links what the post is about: a lesson, a self-check (a health questionnaire), a
 * small target (a goal that the user works on every day) or the diet diary.
 */
export interface ResourceCard {
  picture: string
  isSmall?: boolean
  name: string
  note?: string
  link?: PostLink
}

/** The linked pages report to the server where their users come from. This number means a post. */
const POST_SOURCE = 6
/** The self-check that opens if a post names none. */
const DEFAULT_SELF_CHECK_ID = 1
/** The value of `from` for users who come by a link. They can check only themselves, not their friends. */
const FROM_LINK = 'mutual'
const NO_PROMOTER = 0

/** The value of `pageType` with which the page of small targets opens at the user's own plans. */
const PLANS_TAB = 2
const SMALL_TARGET_PAGE = 'pages/home/smallTarget/SmallTarget'
/** The page of all small targets. */
export const smallTargetsLink: PostLink = {
  path: SMALL_TARGET_PAGE,
  query: { source: POST_SOURCE },
  requiresLoginAndPhone: true,
}
/** The same page, opened at the user's own plans. */
export const smallTargetPlansLink: PostLink = {
  path: SMALL_TARGET_PAGE,
  query: { source: POST_SOURCE, pageType: PLANS_TAB },
  requiresLoginAndPhone: true,
}

/** The lessons that a post can link to. */
const LESSON_KINDS: ContentKindByCode = {
  [POST_LESSON_TYPE.COURSE]: 'course',
  [POST_LESSON_TYPE.ARTICLE]: 'article',
  [POST_LESSON_TYPE.AUDIO]: 'audio',
  [POST_LESSON_TYPE.VIDEO]: 'video',
  [POST_LESSON_TYPE.LECTURE]: 'lecture',
  [POST_LESSON_TYPE.CAMP_LESSON]: 'campLesson',
}
/** The server's numbers in `subtypeOfResource` for lessons that posts must not show. */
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
        link: { path: 'pages/dietPlan/dietHome/DietHome', query: { source: POST_SOURCE } },
      }
    case FORUM.SELF_CHECK:
      return {
        picture: '/static/study/self_table.png',
        isSmall: true,
        name: resource?.resourceName ?? '',
        link: getContentRoute('selfCheck', post.selfCheckInfoId || DEFAULT_SELF_CHECK_ID, {
          from: FROM_LINK,
          source: POST_SOURCE,
          promoteId: NO_PROMOTER,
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
