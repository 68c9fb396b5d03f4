import { ref, shallowRef } from 'vue'
import { onReturn, onShow, usePage } from '@/navigation'
import { takeVideoHandOver } from '@/services/content'
import { circleOpen } from '@/services/launch'
import { setPromoteId } from '@/services/promotion'
import { onLoginEnd, userId } from '@/store/session'
import type { HandedComment } from './comments/useComments'
import { openFavourite, useFavourites, useRecommended, type Selection } from './lists'
import { useVideoPage } from './useDarkPage'
import type { Video } from './video'

type FeedTab = 'favourites' | 'recommended'
export const FEED_TABS = [
  { value: 'favourites', label: '收藏' },
  { value: 'recommended', label: '推荐' },
] as const
export const ALL_CATEGORIES = 0

/** A feed with its two tabs: the app's own, or with `run` the highlights of a class run. */
export function useFeed(run?: { activityId: string; videoType: number }) {
  const { videoId, commentId, replyId, isSearch } = takeVideoHandOver()
  const page = usePage()
  const { vId, promoteId } = page.query
  setPromoteId(promoteId)
  /** Comes first until a category is chosen: what another page handed over, or a friend's link names. */
  let first = videoId ?? (Number(vId) > 0 ? Number(vId) : undefined)
  const handedComment = shallowRef<HandedComment | undefined>(
    videoId && commentId ? { videoId, commentId, replyId } : undefined,
  )

  const tab = ref<FeedTab>('recommended')
  const category = ref(ALL_CATEGORIES)
  const selection = (): Selection => ({ code: category.value || undefined, videoType: run?.videoType })
  const recommended = useRecommended(() => ({ ...selection(), ...run, videoId: first }), isSearch)
  const favourites = useFavourites(selection)
  const shownList = () => (tab.value === 'favourites' ? favourites : recommended)

  async function chooseTab(chosen: FeedTab) {
    tab.value = chosen
    category.value = ALL_CATEGORIES
    handedComment.value = undefined
    await shownList().reload({ clear: true })
  }

  useVideoPage()
  onShow(circleOpen)
  let viewer = userId()
  /** On iOS the page outlives a login: it must keep neither that member's favourites nor their likes. */
  function startsAnew() {
    const before = viewer
    viewer = userId()
    const another = before !== undefined && before !== viewer
    if (another) void chooseTab('recommended')
    return another
  }
  onReturn(() => {
    if (!startsAnew() && tab.value === 'favourites') void favourites.reload()
  })
  // By then a login page may cover the feed, for the same member's return.
  onLoginEnd(() => setTimeout(() => page.view.shown && startsAnew()))

  return {
    tab,
    category,
    recommended,
    favourites,
    handedComment,
    openFavourite: (video: Video) => openFavourite(video, favourites.rows.value, selection()),
    chooseTab,
    /** Answers whether the category's videos have come. */
    async chooseCategory(code: number): Promise<boolean> {
      const list = shownList()
      category.value = code
      if (list === recommended) first = handedComment.value = undefined
      await list.reload({ clear: true })
      return !list.failed.value
    },
  }
}
export type Feed = ReturnType<typeof useFeed>
