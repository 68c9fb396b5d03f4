import type { Ref } from 'vue'
import { DIET_LESSON_TYPE, type DietLesson, type DietDish, type FoodItem } from '@/apis/records/diet'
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
/** The `source` that the server expects if the diary was opened without one. */
const DEFAULT_SOURCE = '1'
/** Tells the self-check that the user comes from the food diary, and without a promoter. */
const SELF_CHECK_QUERY = { from: 'mutual', source: 5, promoteId: 0 }
const PLATFORM_TEACHER_ID = 1
/** The `teacher` in the query of a course's page: whether the platform itself teaches the course, or somebody else. */
const TEACHER_QUERY = { PLATFORM: 1, OTHER: 2 }
/** Maps the `type` of a recommended lesson to the kind of content that it opens. */
const LESSON_KINDS: ContentKindByCode = {
  [DIET_LESSON_TYPE.AUDIO]: 'audio',
  [DIET_LESSON_TYPE.COURSE]: 'course',
}

/** The links on the page of the food diary. `refresh` runs when the user returns from one of these pages. */
export function useDietLinks(day: Ref<Day>, refresh: () => unknown) {
  const { source = DEFAULT_SOURCE, promoteId } = usePage().query
  const openAndRefresh = useRefreshOnReturn(refresh)
  // If the user has opened the diary with a shared link, the sharer counts as the user's promoter.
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
      const teacher = teacherId === PLATFORM_TEACHER_ID ? TEACHER_QUERY.PLATFORM : TEACHER_QUERY.OTHER
      return openContent(kind, id, kind === 'course' ? { teacher } : {}, openAndRefresh)
    },
    openSelfCheck: () => openContent('selfCheck', undefined, SELF_CHECK_QUERY, openAndRefresh),
    openDish: ({ id }: DietDish) => openAndRefresh(POST_PAGE, { postId: id }),
    openFood: ({ foodId }: FoodItem) => openAndRefresh(DIET_PAGES.food, { id: foodId }),
    openGuidelines: () => goLinkUrl(config.dietGuidelineUrl),
  }
}
