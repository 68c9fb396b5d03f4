import { VIDEO_CARD_TYPE, type ShortVideoItem } from '@/apis/records/videos'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent, type ContentKindByCode } from '@/services/content'
import { followLink } from '@/services/links'

/** A short video can have a card that leads to other content, such as a course or a product in the shop. */
export interface ResourceCard {
  /**
   * - `plain`: a wide picture beside the title
   * - `square`: a square picture beside the title
   * - `link`: an icon beside a title of up to two lines
   * - `compact`: a single line with a small icon
   */
  layout: 'plain' | 'square' | 'link' | 'compact'
  title: string
  picture: string
}

const DEFAULT_PICTURE = '/static/shop/defaultImg.png'

/** Returns the card of a video, or `undefined` if it has none. */
export function getResourceCard(video: ShortVideoItem): ResourceCard | undefined {
  const { resourceType, resourceName } = video
  if (!resourceType) return undefined
  switch (resourceType) {
    case VIDEO_CARD_TYPE.CLASS:
      return createCompactCard('training_camp', '实战训练营')
    case VIDEO_CARD_TYPE.SELF_CHECK:
      return createCompactCard('self_table', [resourceName, '读懂身体语言，预防疾病风险'].filter(Boolean).join(' | '))
    case VIDEO_CARD_TYPE.LINK:
      return { ...createPlainCard(video), layout: 'link', picture: '/static/home/link_url.png' }
    case VIDEO_CARD_TYPE.GOODS:
      return { ...createPlainCard(video), layout: 'square' }
    case VIDEO_CARD_TYPE.DIET:
      return createCompactCard('diet_icon', '饮食｜学会健康饮食')
    case VIDEO_CARD_TYPE.GOALS:
      return createCompactCard('new_icons_target', '坚持打卡健康常伴')
    default:
      return createPlainCard(video)
  }
}

const createPlainCard = ({ resourceName, resourceImg }: ShortVideoItem): ResourceCard => ({
  layout: 'plain',
  title: resourceName || 'Velmora',
  picture: resourceImg || DEFAULT_PICTURE,
})

const createCompactCard = (icon: string, title: string): ResourceCard => ({
  layout: 'compact',
  title,
  picture: `/static/study/${icon}.png`,
})

/** The types whose page needs only an id. `openCardContent` has a case for each of the others. */
const CONTENT_KINDS: ContentKindByCode = {
  [VIDEO_CARD_TYPE.COURSE]: 'course',
  [VIDEO_CARD_TYPE.AUDIO]: 'audio',
  [VIDEO_CARD_TYPE.CLASS]: 'practicalClass',
  [VIDEO_CARD_TYPE.CHAT_LESSON]: 'chatLesson',
  [VIDEO_CARD_TYPE.GOODS]: 'goods',
}

/** The `teacId` of columns that belong to the platform itself. */
const PLATFORM_TEACHER_ID = 1
const FIRST_SELF_CHECK_ID = 1

/** The `source` in the query of pages that open from a short video. */
const SHORT_VIDEO_SOURCE = 3

/** The `from` in the query of the self-check if the user comes from another feature. */
const FROM_OTHER_FEATURE = 'mutual'

/** Opens the content to which the video's card leads. */
export async function openCardContent(video: ShortVideoItem, canOpenSelfCheck: boolean): Promise<void> {
  const { resourceType = 0, resourceId, teacId: teacherId } = video
  switch (resourceType) {
    case VIDEO_CARD_TYPE.COLUMN:
      if (teacherId === PLATFORM_TEACHER_ID) await openContent('column', resourceId)
      else await openContent('teacherColumn', resourceId, { teacherId })
      break
    case VIDEO_CARD_TYPE.SELF_CHECK: {
      const formId = resourceId || FIRST_SELF_CHECK_ID
      // Only the first form requires a permission.
      const isAllowed = formId !== FIRST_SELF_CHECK_ID || canOpenSelfCheck
      if (isAllowed) await openContent('selfCheck', formId, { from: FROM_OTHER_FEATURE, source: SHORT_VIDEO_SOURCE })
      else toast('暂无权限')
      break
    }
    case VIDEO_CARD_TYPE.LINK:
      await followLink(video.resourceLink ?? '')
      break
    case VIDEO_CARD_TYPE.DIET:
      await push('pages/dietPlan/dietHome/DietHome', { source: SHORT_VIDEO_SOURCE })
      break
    case VIDEO_CARD_TYPE.GOALS:
      await push('pages/home/smallTarget/SmallTarget', { source: SHORT_VIDEO_SOURCE })
      break
    default:
      // Opens nothing if the server has sent a type that this version of the app doesn't know.
      await openContent(CONTENT_KINDS[resourceType], resourceId)
  }
}
