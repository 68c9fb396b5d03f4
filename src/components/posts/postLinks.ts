import { POST_LESSON_TYPE, type PostResource } from '@/apis/records/circle'
import type { Params } from '@/navigation'
import { getContentRoute, type ContentKind, type ContentKindByCode } from '@/services/content'

/** A page that a post links to. */
export interface PostLink {
  path: string
  query: Params
  /** Whether only users who are logged in and have given a phone number may open the page. */
  requiresLoginAndPhone?: boolean
}

/** Tells a linked page that the user comes from a post. The page reports this to the server. */
const POST_SOURCE = 6

export const dietLink: PostLink = { path: 'pages/dietPlan/dietHome/DietHome', query: { source: POST_SOURCE } }

/** A small target (小目标) is a goal that the user works on every day. */
const SMALL_TARGET_PAGE = 'pages/home/smallTarget/SmallTarget'

/** The value of `pageType` with which the page of small targets opens at the user's own plans. */
const PLANS_TAB = 2

/** The page of all small targets. */
export const smallTargetsLink: PostLink = {
  path: SMALL_TARGET_PAGE,
  query: { source: POST_SOURCE },
  requiresLoginAndPhone: true,
}

/** The same page, opened at the user's own plans. */
export const smallTargetPlansLink: PostLink = {
  ...smallTargetsLink,
  query: { ...smallTargetsLink.query, pageType: PLANS_TAB },
}

const DEFAULT_SELF_CHECK_ID = 1

/** The value of `from` for users who come from another feature. */
const FROM_OTHER_FEATURE = 'mutual'
const NO_PROMOTER = 0

/** The self-check that a post is about, or the general one if the post has no id. */
export const getSelfCheckLink = (selfCheckId: number | undefined): PostLink =>
  getContentRoute('selfCheck', selfCheckId || DEFAULT_SELF_CHECK_ID, {
    from: FROM_OTHER_FEATURE,
    source: POST_SOURCE,
    promoteId: NO_PROMOTER,
  })

/** The lessons that a post can link to. */
const LESSON_KINDS: ContentKindByCode = {
  [POST_LESSON_TYPE.COURSE]: 'course',
  [POST_LESSON_TYPE.ARTICLE]: 'article',
  [POST_LESSON_TYPE.AUDIO]: 'audio',
  [POST_LESSON_TYPE.VIDEO]: 'video',
  [POST_LESSON_TYPE.LECTURE]: 'lecture',
  [POST_LESSON_TYPE.CAMP_LESSON]: 'campLesson',
}

type Lesson = Pick<PostResource, 'resourceType' | 'resourceId' | 'trainingId'>

/** The page of a lesson. Undefined for types of lessons to which posts can't link. */
export function getLessonLink({ resourceType, resourceId, trainingId }: Lesson): PostLink | undefined {
  const kind = LESSON_KINDS[resourceType]
  if (!kind) return undefined
  return { ...getContentRoute(kind, resourceId, getLessonParams(kind, trainingId)), requiresLoginAndPhone: true }
}

/** The query parameters that the page of a lesson needs besides the lesson's id. */
function getLessonParams(kind: ContentKind, trainingId: number | undefined): Params | undefined {
  if (kind === 'campLesson') return { trainingId }
  // The order in which the audio player continues with the other lessons of the list.
  if (kind === 'course' || kind === 'audio') return { order: 'desc' }
  return undefined
}
