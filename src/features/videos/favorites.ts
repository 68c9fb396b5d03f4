/**
 * The user's favorite videos. A page shows them as a grid of pictures. A tap on a picture opens another page, whose
 * pager plays the videos. The pager takes over the videos that the grid has loaded.
 */

import type { ShortVideoItem } from '@/apis/records/videos'
import { videoCollectionList } from '@/apis/videos'
import { push, type Query } from '@/navigation'
import { gridFavorites } from '@/services/handovers/learning'
import { getUserId, isLoggedIn } from '@/store/session'
import { useVideoList, type VideoFilter } from './useVideoList'
import type { Video, VideoList } from './video'

type FavoritesFilter = Pick<VideoFilter, 'code' | 'videoType'>

const PAGE_SIZE = 30

/** The favorites for the grid. Call `reload` when the grid appears, which loads them. */
export const useGridFavorites = (getFilter: () => FavoritesFilter): VideoList =>
  useVideoList({
    getFilter,
    immediate: false,
    size: PAGE_SIZE,
    loadPage: ({ page, filter }) => fetchFavorites(filter, page),
  })

/** Opens the pager at one of the grid's videos. */
export async function openFavorite({ id }: Video, gridVideos: Video[], filter: FavoritesFilter) {
  gridFavorites.set(gridVideos)
  await push('pages/home/collectDetail/CollectDetail', { collectId: id, ...filter })
}

/** Reads the filter from the query with which `openFavorite` has opened the page. */
export const parseVideoFilter = ({ code, videoType }: Query): FavoritesFilter => ({
  code: Number(code) || undefined,
  videoType: Number(videoType) || undefined,
})

/**
 * The favorites for the pager. The first page of this list consists of all videos that the grid has loaded. The server
 * sends the following pages.
 */
export function usePagerFavorites(filter: FavoritesFilter): VideoList {
  let gridVideos = takeGridVideos()
  const gridUserId = getUserId()

  const list: VideoList = useVideoList({
    getFilter: () => filter,
    immediate: false, // `loadFirstPages` loads the list.
    size: PAGE_SIZE,
    loadsInSequence: true, // By `lastRow`, `loadPage` recognizes the start of the list.
    endsWithEmptyPage: true, // The grid's videos can be fewer than a page, but the server's pages must still follow.
    async loadPage({ page, lastRow }) {
      const isOtherUser = isLoggedIn() && getUserId() !== gridUserId
      if (isOtherUser) gridVideos = [] // They are not the favorites of this user.
      if (!gridVideos.length) return fetchFavorites(filter, page)

      // `page === 1` wouldn't be enough: after the user has removed many favorites, the later ones have moved up, and
      // the list requests page 1 again to find them. That request has to reach the server.
      const isStartOfList = lastRow === undefined
      if (isStartOfList) {
        // The list may load its start again after a login. Then the videos on screen say what the user has liked since.
        const shownVideos = list.rows.value.slice(0, gridVideos.length)
        return { videoRecommendPojoList: shownVideos.length ? shownVideos : gridVideos }
      }
      // If the grid has loaded three of the server's pages, the second page of this list is the server's fourth.
      const gridPageCount = Math.ceil(gridVideos.length / PAGE_SIZE)
      return fetchFavorites(filter, page - 1 + gridPageCount)
    },
  })

  async function loadFirstPages() {
    await list.reload()
    // The grid's videos don't say whether the user may open the self-check. Only a response of the server does.
    if (gridVideos.length) await list.loadMore()
  }
  void loadFirstPages()
  return list
}

/** Returns the videos that `openFavorite` has stored, and removes them from storage. */
function takeGridVideos(): ShortVideoItem[] {
  const storedVideos = gridFavorites.take()
  const isValid = Array.isArray(storedVideos) && storedVideos.every((video) => typeof video?.id === 'number')
  return isValid ? storedVideos : []
}

const fetchFavorites = (filter: FavoritesFilter, page: number) =>
  videoCollectionList({ ...filter, currentPage: page, pageSize: PAGE_SIZE })
