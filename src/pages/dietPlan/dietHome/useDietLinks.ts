import type { Ref } from 'vue'
import type { DietLesson, DietWork, FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { config } from '@/config'
import { DIET_PAGES } from '@/features/diet/pages'
import { useErrand } from '@/habits/useErrand'
import { usePage } from '@/navigation'
import { openContent, type Numbering } from '@/services/content'
import { goLinkUrl } from '@/services/links'
import { POST_PAGE } from '@/services/posts/post'
import { setPromoteId } from '@/services/promotion'
import { useShare } from '@/services/share'

const SHARE_TYPE = 28
const LESSONS: Numbering = { 1: 'audio', 2: 'course' }

/** Where the diary leads; `refresh` runs when the member is back. */
export function useDietLinks(day: Ref<Day>, refresh: () => unknown) {
  const { source = '1', promoteId } = usePage().query
  const visit = useErrand(refresh)
  setPromoteId(promoteId)

  return {
    share: useShare({ path: `/${DIET_PAGES.day}?${new URLSearchParams({ source })}` }, { type: SHARE_TYPE }),
    add: (way: 'foods' | 'work') =>
      way === 'work'
        ? visit(DIET_PAGES.work, { time: day.value })
        : visit(DIET_PAGES.catalogue, { time: day.value, source, promoteId: promoteId || undefined }),
    openLesson({ id, type, teacherId }: DietLesson) {
      const kind = LESSONS[type]
      return openContent(kind, id, kind === 'course' ? { teacher: teacherId === 1 ? 1 : 2 } : {}, visit)
    },
    openSelfCheck: () => openContent('selfCheck', undefined, { from: 'mutual', source: 5, promoteId: 0 }, visit),
    openWork: ({ id }: DietWork) => visit(POST_PAGE, { postId: id }),
    openFood: ({ foodId }: FoodItem) => visit(DIET_PAGES.food, { id: foodId }),
    openGuidelines: () => goLinkUrl(config.dietGuidelineUrl),
  }
}
