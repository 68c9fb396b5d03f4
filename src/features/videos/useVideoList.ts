import { requireData } from '@/apis/http'
import type { ShortVideoPage } from '@/apis/records/videos'
import { getVideoRecommendList } from '@/apis/videos'
import { usePagedList, type PagedListOptions, type PageRequest } from '@/composables'
import { toVideos, type Video, type VideoList } from './video'

export const RECOMMENDED_PAGE_SIZE = 5

/** Without any filter, a list contains all videos except the highlights of classes. */
export interface VideoFilter {
  /** The code of a category. */
  code?: number
  /** `CLASS_HIGHLIGHTS_VIDEO_TYPE` for the highlights of classes. */
  videoType?: number
  /** The class whose highlights are recommended. Has no effect on favorites. */
  activityId?: string
  /** The server puts this video first. Has no effect on favorites. */
  videoId?: number
}

interface VideoListOptions extends Omit<PagedListOptions<Video, VideoFilter>, 'getKey' | 'load'> {
  /** Requests a page from the server, or returns videos that the app has already. */
  loadPage(request: PageRequest<Video, VideoFilter>): Promise<ShortVideoPage | Video[] | null>
  /** The list only ends with an empty page. Otherwise it ends with the first page that isn't full. */
  endsWithEmptyPage?: boolean
}

/** A list of short videos. `useRecommendedVideos` and `favorites.ts` create the lists that pages show. */
export function useVideoList({ loadPage, endsWithEmptyPage, ...listOptions }: VideoListOptions): VideoList {
  // `usePagedList` always stops at an empty page. With `undefined`, it also stops at a page that isn't full.
  const hasMore = endsWithEmptyPage ? true : undefined
  /** Some videos link to the first self-check form. With each page, the server says whether the user may open it. */
  let isSelfCheckAllowed = false

  const list = usePagedList<Video, VideoFilter>({
    ...listOptions,
    getKey: (video) => video.key,
    async load(request) {
      const response = requireData(await loadPage(request))
      if (Array.isArray(response)) return { rows: response, hasMore }
      if (request.isLatest()) isSelfCheckAllowed = Boolean(response.auth)
      return { rows: toVideos(response, request.page), hasMore }
    },
  })

  /**
   * No endpoint returns a single video. So this requests recommendations that start with the video. If that fails, the
   * old URLs stay.
   */
  async function refreshUrls(video: Video) {
    const { activityId, videoType } = listOptions.getFilter?.() ?? {}
    const request = { activityId, videoType, videoId: video.id, currentPage: 1, pageSize: RECOMMENDED_PAGE_SIZE }
    const response = await getVideoRecommendList(request).catch(() => null)
    const newVideo = response?.videoRecommendPojoList?.find((item) => item?.id === video.id)
    if (newVideo) list.updateRow(video.key, { m3u8Url: newVideo.m3u8Url, origUrl: newVideo.origUrl })
  }

  return { ...list, canOpenSelfCheck: () => isSelfCheckAllowed, refreshUrls }
}
