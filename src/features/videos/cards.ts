import { LINKED, type ShortVideoItem } from '@/apis/records/videos'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent, type Numbering } from '@/services/content'
import { goLinkUrl } from '@/services/links'

/** The card on a video, and where it leads. */

export interface Card {
  /** `compact` is one line with an icon; the others show a picture beside their title. */
  form: 'plain' | 'square' | 'link' | 'compact'
  title: string
  picture: string
}

const DEFAULT_COVER = '/static/shop/defaultImg.png'
const compact = (icon: string, title: string): Card => ({
  form: 'compact',
  title,
  picture: `/static/study/${icon}.png`,
})

export function cardOf({ resourceType, resourceName, resourceImg }: ShortVideoItem): Card | undefined {
  if (!resourceType) return undefined
  const plain: Card = { form: 'plain', title: resourceName || 'Velmora', picture: resourceImg || DEFAULT_COVER }
  const special: Record<number, Card> = {
    [LINKED.STRATEGY]: compact('training_camp', '实战训练营'),
    [LINKED.SELF_CHECK]: compact('self_table', `${resourceName ?? ''} | 读懂身体语言，预防疾病风险`),
    [LINKED.LINK]: { ...plain, form: 'link', picture: '/static/home/link_url.png' },
    [LINKED.GOODS]: { ...plain, form: 'square' },
    [LINKED.DIET]: compact('diet_icon', '饮食｜学会健康饮食'),
    [LINKED.TARGETS]: compact('new_icons_target', '坚持打卡健康常伴'),
  }
  return special[resourceType] ?? plain
}

const CONTENTS: Numbering = {
  [LINKED.COURSE]: 'course',
  [LINKED.AUDIO]: 'audio',
  [LINKED.STRATEGY]: 'strategy',
  [LINKED.CHAT_LESSON]: 'chatLesson',
  [LINKED.GOODS]: 'goods',
}
const PLATFORM_TEACHER = 1
const FIRST_FORM = 1
/** Tells the target that its visitor comes from a video. */
const source = 3

export function openCard(video: ShortVideoItem, mayCheck: boolean): Promise<unknown> | void {
  const { resourceType = 0, resourceId: id, teacId: teacherId } = video
  switch (resourceType) {
    case LINKED.COLUMN:
      return teacherId === PLATFORM_TEACHER
        ? openContent('column', id)
        : openContent('teacherColumn', id, { teacherId })
    case LINKED.SELF_CHECK: {
      const form = id || FIRST_FORM
      if (form === FIRST_FORM && !mayCheck) return toast('暂无权限')
      return openContent('selfCheck', form, { from: 'mutual', source })
    }
    case LINKED.LINK:
      return goLinkUrl(video.resourceLink ?? '')
    case LINKED.DIET:
      return push('pages/dietPlan/dietHome/DietHome', { source })
    case LINKED.TARGETS:
      return push('pages/home/smallTarget/SmallTarget', { source })
    default:
      return openContent(CONTENTS[resourceType], id)
  }
}
