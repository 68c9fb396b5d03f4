import { FORUM_ID, type CirclePost } from '@/apis/records/circle'
import { formatCountRoundedDown as formatCount } from '@/utils/numbers'
import { dietLink, getLessonLink, getSelfCheckLink, smallTargetPlansLink, type PostLink } from './postLinks'

/**
 * A card below a post that shows what the post is about, and links to it: a lesson, a self-check (a health
 * questionnaire), a small target (a goal that the user works on every day) or the diet diary.
 */
export interface ResourceCard {
  picture: string
  /** Whether the picture is an icon, and the card only as wide as its text. */
  isCompact?: boolean
  name: string
  note?: string
  link?: PostLink
}

/** The kinds of lessons (`subtypeOfResource`) for which posts show no card. */
const SUBTYPES_WITHOUT_CARD = [10, 11]
export const isLessonCardHidden = (subtype?: number) => SUBTYPES_WITHOUT_CARD.includes(Number(subtype))

/** The card of a post. Undefined if the post has none. `showsLesson`: see `PostListFeatures`. */
export function getResourceCard(
  post: CirclePost,
  { showsLesson }: { showsLesson?: boolean },
): ResourceCard | undefined {
  const resource = post.postResourceVo
  switch (post.forumId) {
    case FORUM_ID.DIET:
      return { picture: '/static/study/diet_icon.png', isCompact: true, name: '饮食', link: dietLink }
    case FORUM_ID.SELF_CHECK:
      return {
        picture: '/static/study/self_table.png',
        isCompact: true,
        name: resource?.resourceName ?? '',
        link: getSelfCheckLink(post.selfCheckInfoId),
      }
    case FORUM_ID.GOAL:
      if (!resource) return undefined
      return {
        picture: resource.resourceImg ?? '',
        isCompact: true,
        name: resource.resourceName,
        link: smallTargetPlansLink,
      }
    case FORUM_ID.HOMEWORK: {
      // Homework is written about a lesson, which the card shows.
      const isHidden = !showsLesson || isLessonCardHidden(resource?.subtypeOfResource)
      if (isHidden || !resource?.resourceShareImg) return undefined
      return {
        picture: resource.resourceShareImg,
        name: resource.resourceName,
        note: `${formatCount(resource.resourceNum ?? 0)}人学习`,
        link: getLessonLink(resource),
      }
    }
    default:
      return undefined
  }
}
