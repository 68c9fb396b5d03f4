import type { Ref } from 'vue'
import { DIET_LESSON_TYPE, type DietLesson, type DietDish, type FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { config } from '@/config'
import { DIET_PAGES } from '@/features/diet/pages'
import { useRefreshOnReturn } from '@/composables/useRefreshOnReturn'
import { openContent, type ContentKindByCode } from '@/services/content'
import { followLink } from '@/services/links'
import { POST_PAGE } from '@/services/posts/post'

/** What the user can add to the diary: foods, or a post with photos of a dish. */
export type DiaryEntryKind = 'foods' | 'dish'

interface DietNavigationOptions {
  /** The day that the diary shows. */
  day: Ref<Day>
  /** The query of the diary's own page. The catalogue of foods gets the same values. */
  query: { source: string; promoteId?: string }
  /** Runs when the user returns from a page on which the diary may have changed. */
  refresh(): unknown
}

/** Tells the self-check that the user comes from the food diary, and without a promoter. */
const SELF_CHECK_QUERY = { from: 'mutual', source: 5, promoteId: 0 }
const PLATFORM_TEACHER_ID = 1

/** The `teacher` in the query of a course's page: whether the platform itself teaches the course, or somebody else. */
const TEACHER_QUERY = { PLATFORM: 1, OTHER: 2 }

/** Maps the `type` of a recommended lesson to the kind of content that it opens. Other types open nothing. */
const LESSON_KINDS: ContentKindByCode = {
  [DIET_LESSON_TYPE.AUDIO]: 'audio',
  [DIET_LESSON_TYPE.COURSE]: 'course',
}

/** Returns functions that open the pages to which the food diary leads. */
export function useDietNavigation({ day, query: { source, promoteId }, refresh }: DietNavigationOptions) {
  const openAndRefresh = useRefreshOnReturn(refresh)

  return {
    openEntryPage(kind: DiaryEntryKind) {
      const time = day.value
      if (kind === 'dish') return openAndRefresh(DIET_PAGES.dish, { time })
      const hasPromoter = Boolean(promoteId)
      return openAndRefresh(DIET_PAGES.catalogue, hasPromoter ? { time, source, promoteId } : { time, source })
    },
    openLesson({ id, type, teacherId }: DietLesson) {
      const kind = LESSON_KINDS[type]
      if (kind !== 'course') return openContent(kind, id, {}, openAndRefresh)
      const teacher = teacherId === PLATFORM_TEACHER_ID ? TEACHER_QUERY.PLATFORM : TEACHER_QUERY.OTHER
      return openContent(kind, id, { teacher }, openAndRefresh)
    },
    openSelfCheck: () => openContent('selfCheck', undefined, SELF_CHECK_QUERY, openAndRefresh),
    openDish: ({ id }: DietDish) => openAndRefresh(POST_PAGE, { postId: id }),
    openFood: ({ foodId }: FoodItem) => openAndRefresh(DIET_PAGES.food, { id: foodId }),
    openGuidelines: () => followLink(config.dietGuidelineUrl),
  }
}
