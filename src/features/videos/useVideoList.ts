import { requireData } from '@/apis/http'
import type { ShortVideoPage } from '@/apis/records/videos'
import { getVideoRecommendList } from '@/apis/videos'
import { usePagedList, type PagedListOptions, type PageRequest } from '@/composables'
import { toVideos, type Video, type VideoList } from './video'

export const RECOMMENDED_PAGE_SIZE = 5

export interface VideoFilter {
  /** The code of a category. */
  code?: number
  /** `CLASS_HIGHLIGHTS_VIDEO_TYPE` for the highlights of classes. Missing for all other videos. */
  videoType?: number
}

export interface RecommendedFilter extends VideoFilter {
  /** The class whose highlights are shown. */
  activityId?: string
  /** The server puts this video first. */
  videoId?: number
}

interface VideoListOptions<F> extends Omit<PagedListOptions<Video, F>, 'getKey' | 'load'> {
  /** Requests a page from the server, or returns videos that the app has already. */
  loadPage(request: PageRequest<Video, F>): Promise<ShortVideoPage | Video[] | null>
  /** The list only ends with an empty page. Otherwise it ends with the first page that isn't full. */
  endsWithEmptyPage?: boolean
}

/** A list of short videos. `useRecommendedVideos` and `favorites.ts` create the lists that pages show. */
export function useVideoList<F extends RecommendedFilter>(options: VideoListOptions<F>): VideoList {
  const { loadPage, endsWithEmptyPage, ...listOptions } = options
  // With `undefined`, the list itself decides by the length of each page whether there are more.
  const hasMore = endsWithEmptyPage ? true : undefined
  let canOpenSelfCheck = false

  const list = usePagedList<Video, F>({
    ...listOptions,
    getKey: (video) => video.key,
    async load(request) {
      const response = requireData(await loadPage(request))
      if (Array.isArray(response)) return { rows: response, hasMore }
      // `auth` is only about the first self-check form.
      canOpenSelfCheck = Boolean(response.auth)
      return { rows: toVideos(response, request.page), hasMore }
    },
  })

  /** No endpoint returns a single video. So this requests recommendations that start with the video. */
  async function refreshUrls({ id: videoId, key }: Video) {
    const { activityId, videoType } = options.getFilter?.() ?? {}
    const request = { activityId, videoType, videoId, currentPage: 1, pageSize: RECOMMENDED_PAGE_SIZE }
    const response = await getVideoRecommendList(request).catch(() => null)
    const newVideo = response && toVideos(response, 1).find(({ id }) => id === videoId)
    if (newVideo) list.updateRow(key, { m3u8Url: newVideo.m3u8Url, origUrl: newVideo.origUrl })
  }

  return { ...list, canOpenSelfCheck: () => canOpenSelfCheck, refreshUrls }
}
