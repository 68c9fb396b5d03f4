import type { Ref } from 'vue'
import type { DietLesson, DietDish, FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { config } from '@/config'
import { DIET_PAGES } from '@/features/diet/pages'
import { useRefreshOnReturn } from '@/composables/useRefreshOnReturn'
import { usePage } from '@/navigation'
import { openContent, type ContentKindByCode } from '@/services/content'
import { goLinkUrl } from '@/services/links'
import { POST_PAGE } from '@/services/posts/post'
import { setPromoteId } from '@/services/promotion'
import { useShare } from '@/services/share'

/** What the user can add to the diary: foods, or a post with photos of a dish. */
export type DiaryEntryKind = 'foods' | 'dish'

const SHARE_TYPE = 28
const SELF_CHECK_SOURCE = 5
const PLATFORM_TEACHER_ID = 1
/** The query value by which the page of a course knows whether the course belongs to the platform's own columns. */
const TEACHER = { PLATFORM: 1, OTHER: 2 }
/** By the `type` of a recommended lesson. */
const LESSON_KINDS: ContentKindByCode = { 1: 'audio', 2: 'course' }

/** The links on the page of the food diary. `refresh` runs when the user returns from one of these pages. */
export function useDietLinks(day: Ref<Day>, refresh: () => unknown) {
  const { source = '1', promoteId } = usePage().query
  const openAndRefresh = useRefreshOnReturn(refresh)
  setPromoteId(promoteId)

  return {
    share: useShare({ path: `/${DIET_PAGES.day}?${new URLSearchParams({ source })}` }, { type: SHARE_TYPE }),
    openEntryPage(kind: DiaryEntryKind) {
      const time = day.value
      if (kind === 'dish') return openAndRefresh(DIET_PAGES.dish, { time })
      return openAndRefresh(DIET_PAGES.catalogue, { time, source, promoteId: promoteId || undefined })
    },
    openLesson({ id, type, teacherId }: DietLesson) {
      const kind = LESSON_KINDS[type]
      if (kind !== 'course') return openContent(kind, id, {}, openAndRefresh)
      const teacher = teacherId === PLATFORM_TEACHER_ID ? TEACHER.PLATFORM : TEACHER.OTHER
      return openContent(kind, id, { teacher }, openAndRefresh)
    },
    openSelfCheck: () =>
      openContent('selfCheck', undefined, { from: 'mutual', source: SELF_CHECK_SOURCE, promoteId: 0 }, openAndRefresh),
    openDish: ({ id }: DietDish) => openAndRefresh(POST_PAGE, { postId: id }),
    openFood: ({ foodId }: FoodItem) => openAndRefresh(DIET_PAGES.food, { id: foodId }),
    openGuidelines: () => goLinkUrl(config.dietGuidelineUrl),
  }
}
