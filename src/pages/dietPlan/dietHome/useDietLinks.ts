import type { Ref } from 'vue'
import type { DietLesson, DietWork, FoodItem } from '@/apis/records/diet'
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
export type DiaryEntryKind = 'foods' | 'work'

const SHARE_TYPE = 28
/** By the `type` of a recommended lesson. */
const LESSON_KINDS: ContentKindByCode = { 1: 'audio', 2: 'course' }

/** The links of the food diary. `refresh` runs when the user returns from one of the pages. */
export function useDietLinks(day: Ref<Day>, refresh: () => unknown) {
  const { source = '1', promoteId } = usePage().query
  const openAndRefresh = useRefreshOnReturn(refresh)
  setPromoteId(promoteId)

  return {
    share: useShare({ path: `/${DIET_PAGES.day}?${new URLSearchParams({ source })}` }, { type: SHARE_TYPE }),
    openEntryPage(kind: DiaryEntryKind) {
      const time = day.value
      if (kind === 'work') return openAndRefresh(DIET_PAGES.work, { time })
      return openAndRefresh(DIET_PAGES.catalogue, { time, source, promoteId: promoteId || undefined })
    },
    openLesson({ id, type, teacherId }: DietLesson) {
      const kind = LESSON_KINDS[type]
      const params = kind === 'course' ? { teacher: teacherId === 1 ? 1 : 2 } : {}
      return openContent(kind, id, params, openAndRefresh)
    },
    openSelfCheck: () =>
      openContent('selfCheck', undefined, { from: 'mutual', source: 5, promoteId: 0 }, openAndRefresh),
    openWork: ({ id }: DietWork) => openAndRefresh(POST_PAGE, { postId: id }),
    openFood: ({ foodId }: FoodItem) => openAndRefresh(DIET_PAGES.food, { id: foodId }),
    openGuidelines: () => goLinkUrl(config.dietGuidelineUrl),
  }
}
