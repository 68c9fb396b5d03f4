import { requireData } from '@/apis/http'
import type { ShortVideoPage } from '@/apis/records/videos'
import { getVideoRecommendList, videoCollectionList } from '@/apis/study'
import { usePagedList, type PagedListOptions, type PageRequest } from '@/composables'
import { push, type Query } from '@/navigation'
import { favoriteVideos } from '@/services/handovers'
import { userId } from '@/store/session'
import { toVideos, type Video, type VideoList } from './video'

const RECOMMENDED_PAGE_SIZE = 5
const FAVOURITES_PAGE_SIZE = 30

export interface VideoFilter {
  /** The code of a category. */
  code?: number
  /** `HIGHLIGHTS_TYPE` for the highlights of classes. Missing for all other videos. */
  videoType?: number
}

interface RecommendedFilter extends VideoFilter {
  /** The class whose highlights are shown. */
  activityId?: string
  /** The server puts this video first. */
  videoId?: number
}

/**
 * The videos that the server recommends. `isFromSearch` means that the user has found the first video by a search, which only
 * the very first request tells the server.
 */
export function useRecommendedVideos(getFilter: () => RecommendedFilter, isFromSearch = false): VideoList {
  let isSearch = isFromSearch
  return useVideoList<RecommendedFilter>({
    filter: getFilter,
    size: RECOMMENDED_PAGE_SIZE,
    endsWithEmptyPage: true,
    loadPage({ page, size, filter }) {
      const request = getVideoRecommendList({ ...filter, currentPage: page, pageSize: size, isSearch })
      isSearch = false
      return request
    },
  })
}

/** The favourites for the grid. They are loaded by the first `reload`. */
export const useGridFavourites = (getFilter: () => VideoFilter): VideoList =>
  useVideoList<VideoFilter>({
    filter: getFilter,
    immediate: false,
    size: FAVOURITES_PAGE_SIZE,
    loadPage: ({ page, filter }) => fetchFavourites(filter, page),
  })

/** Opens the pager at one of the favourites. The pager takes over the videos that the grid has loaded. */
export async function openFavourite({ id }: Video, gridVideos: Video[], filter: VideoFilter) {
  favoriteVideos.set(gridVideos)
  await push('pages/home/collectDetail/CollectDetail', { collectId: id, ...filter })
}

/** Reads the filter from the query with which `openFavourite` has opened the page. */
export const parseVideoFilter = ({ code, videoType }: Query): VideoFilter => ({
  code: Number(code) || undefined,
  videoType: Number(videoType) || undefined,
})

/** The favourites for the pager. The first page consists of all videos that the grid has loaded. */
export function usePagerFavourites(filter: VideoFilter): VideoList {
  const gridVideos = takeGridVideos()
  const gridUserId = userId()
  /** After another user has logged in, the grid's videos are not their favourites. */
  const canUseGridVideos = () => gridVideos.length > 0 && userId() === gridUserId
  /** If the grid has loaded three of the server's pages, the pager's second page is the server's fourth. */
  const getPageOffset = () => (canUseGridVideos() ? Math.ceil(gridVideos.length / FAVOURITES_PAGE_SIZE) - 1 : 0)

  const list = useVideoList<VideoFilter>({
    filter: () => filter,
    immediate: false,
    size: FAVOURITES_PAGE_SIZE,
    needsPreviousPage: true,
    endsWithEmptyPage: true,
    async loadPage({ page, lastRow }) {
      // Not `page === 1`: that page is loaded again if the user has removed many favourites.
      const isFirstRequest = !lastRow
      if (isFirstRequest && canUseGridVideos()) return gridVideos
      return fetchFavourites(filter, page + getPageOffset())
    },
  })

  async function loadFirstPages() {
    await list.reload()
    // Only a response of the server tells whether the user may open the self-check.
    if (gridVideos.length) await list.loadMore()
  }
  void loadFirstPages()
  return list
}

function takeGridVideos(): Video[] {
  const storedVideos = favoriteVideos.take()
  const isValid = Array.isArray(storedVideos) && storedVideos.every((video) => typeof video?.id === 'number')
  return isValid ? toVideos({ videoRecommendPojoList: storedVideos }, 0) : []
}

const fetchFavourites = (filter: VideoFilter, page: number) =>
  videoCollectionList({ ...filter, currentPage: page, pageSize: FAVOURITES_PAGE_SIZE })

interface VideoListOptions<F> extends Omit<PagedListOptions<Video, F>, 'key' | 'load'> {
  /** Requests a page from the server, or returns videos that the app has already. */
  loadPage(request: PageRequest<Video, F>): Promise<ShortVideoPage | Video[] | null>
  /** More videos may follow a page that isn't full. */
  endsWithEmptyPage?: boolean
}

function useVideoList<F extends RecommendedFilter>(options: VideoListOptions<F>): VideoList {
  const { loadPage, endsWithEmptyPage, ...listOptions } = options
  let canOpenSelfCheck = false

  const list = usePagedList<Video, F>({
    ...listOptions,
    key: (video) => video.key,
    async load(request) {
      const hasMore = endsWithEmptyPage || undefined
      const response = requireData(await loadPage(request))
      if (Array.isArray(response)) return { rows: response, hasMore }
      canOpenSelfCheck = Boolean(response.auth)
      return { rows: toVideos(response, request.page), hasMore }
    },
  })

  /** Requests recommendations that start with this video, since no endpoint returns a single one. */
  async function refreshUrls({ id: videoId, key }: Video) {
    const { activityId, videoType } = options.filter?.() ?? {}
    const request = { activityId, videoType, videoId, currentPage: 1, pageSize: RECOMMENDED_PAGE_SIZE }
    const response = await getVideoRecommendList(request).catch(() => null)
    const newVideo = response && toVideos(response, 1).find(({ id }) => id === videoId)
    if (newVideo) list.updateRow(key, { m3u8Url: newVideo.m3u8Url, origUrl: newVideo.origUrl })
  }

  return { ...list, canOpenSelfCheck: () => canOpenSelfCheck, refreshUrls }
}
