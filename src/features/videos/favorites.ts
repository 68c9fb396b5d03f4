/**
 * The user's favorite videos. A page shows them as a grid of pictures. A tap on a picture opens another page, whose
 * pager plays the videos. The pager takes over the videos that the grid has loaded.
 */

import { videoCollectionList } from '@/apis/videos'
import { push, type Query } from '@/navigation'
import { favoriteVideos as storedGridVideos } from '@/services/handovers/learning'
import { getUserId } from '@/store/session'
import { useVideoList, type VideoFilter } from './useVideoList'
import { toVideos, type Video, type VideoList } from './video'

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
  storedGridVideos.set(gridVideos)
  await push('pages/home/collectDetail/CollectDetail', { collectId: id, ...filter })
}

/** Reads the filter from the query with which `openFavorite` has opened the page. */
export const parseVideoFilter = ({ code, videoType }: Query): FavoritesFilter => ({
  code: Number(code) || undefined,
  videoType: Number(videoType) || undefined,
})

/** The favorites for the pager. Its first page consists of all videos that the grid has loaded. */
export function usePagerFavorites(filter: FavoritesFilter): VideoList {
  const gridVideos = takeGridVideos()
  const gridUserId = getUserId()
  /** After another user has logged in, the grid's videos are not their favorites. */
  const canUseGridVideos = () => gridVideos.length > 0 && getUserId() === gridUserId
  /** If the grid has loaded three of the server's pages, the pager's second page is the server's fourth. */
  const getPageOffset = () => (canUseGridVideos() ? Math.ceil(gridVideos.length / PAGE_SIZE) - 1 : 0)

  const list = useVideoList({
    getFilter: () => filter,
    immediate: false, // `loadFirstPages` loads the list.
    size: PAGE_SIZE,
    needsLastRow: true, // Provides `lastRow`.
    endsWithEmptyPage: true,
    async loadPage({ page, lastRow }) {
      // `page` doesn't tell: after the user has removed many favorites, the list requests page 1 a second time, because
      // the later videos have moved there. That request has to reach the server.
      const isStartOfList = lastRow === undefined
      if (isStartOfList && canUseGridVideos()) return gridVideos
      return fetchFavorites(filter, page + getPageOffset())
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
function takeGridVideos(): Video[] {
  const storedVideos = storedGridVideos.take()
  const isValid = Array.isArray(storedVideos) && storedVideos.every((video) => typeof video?.id === 'number')
  if (!isValid) return []
  // The server's pages start from 1. So with 0, no unavailable video gets the key of another one.
  return toVideos({ videoRecommendPojoList: storedVideos }, 0)
}

const fetchFavorites = (filter: FavoritesFilter, page: number) =>
  videoCollectionList({ ...filter, currentPage: page, pageSize: PAGE_SIZE })
