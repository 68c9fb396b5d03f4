import { VIDEO_CARD_TYPE, type ShortVideoItem } from '@/apis/records/videos'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent, type ContentKindByCode } from '@/services/content'
import { goLinkUrl } from '@/services/links'

/** A short video can have a card that leads to other content, such as a course or a product in the shop. */
export interface ResourceCard {
  /** `compact` is a single line with an icon. The other layouts show a picture beside the title. */
  layout: 'plain' | 'square' | 'link' | 'compact'
  title: string
  picture: string
}

const DEFAULT_PICTURE = '/static/shop/defaultImg.png'

/** Returns `undefined` for a video without a card. */
export function getResourceCard(video: ShortVideoItem): ResourceCard | undefined {
  const { resourceType, resourceName, resourceImg } = video
  if (!resourceType) return undefined
  const plainCard: ResourceCard = {
    layout: 'plain',
    title: resourceName || 'Velmora',
    picture: resourceImg || DEFAULT_PICTURE,
  }
  const specialCards: Record<number, ResourceCard> = {
    [VIDEO_CARD_TYPE.CLASS]: createCompactCard('training_camp', '实战训练营'),
    [VIDEO_CARD_TYPE.SELF_CHECK]: createCompactCard('self_table', `${resourceName ?? ''} | 读懂身体语言，预防疾病风险`),
    [VIDEO_CARD_TYPE.LINK]: { ...plainCard, layout: 'link', picture: '/static/home/link_url.png' },
    [VIDEO_CARD_TYPE.GOODS]: { ...plainCard, layout: 'square' },
    [VIDEO_CARD_TYPE.DIET]: createCompactCard('diet_icon', '饮食｜学会健康饮食'),
    [VIDEO_CARD_TYPE.GOALS]: createCompactCard('new_icons_target', '坚持打卡健康常伴'),
  }
  return specialCards[resourceType] ?? plainCard
}

const createCompactCard = (icon: string, title: string): ResourceCard => ({
  layout: 'compact',
  title,
  picture: `/static/study/${icon}.png`,
})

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
/** Tells the page that opens that the user comes from a short video. */
const FROM_SHORT_VIDEO = 3

/** Opens the content to which the video's card leads. */
export function openResource(video: ShortVideoItem, canOpenSelfCheck: boolean): Promise<unknown> | void {
  const { resourceType = 0, resourceId, teacId: teacherId } = video
  const source = FROM_SHORT_VIDEO
  switch (resourceType) {
    case VIDEO_CARD_TYPE.COLUMN:
      if (teacherId === PLATFORM_TEACHER_ID) return openContent('column', resourceId)
      return openContent('teacherColumn', resourceId, { teacherId })
    case VIDEO_CARD_TYPE.SELF_CHECK: {
      const formId = resourceId || FIRST_SELF_CHECK_ID
      // Only the first form requires a permission.
      if (formId === FIRST_SELF_CHECK_ID && !canOpenSelfCheck) return toast('暂无权限')
      return openContent('selfCheck', formId, { from: 'mutual', source })
    }
    case VIDEO_CARD_TYPE.LINK:
      return goLinkUrl(video.resourceLink ?? '')
    case VIDEO_CARD_TYPE.DIET:
      return push('pages/dietPlan/dietHome/DietHome', { source })
    case VIDEO_CARD_TYPE.GOALS:
      return push('pages/home/smallTarget/SmallTarget', { source })
    default:
      return openContent(CONTENT_KINDS[resourceType], resourceId)
  }
}
