import { requireData } from '@/apis/http'
import type { ShortVideoPage } from '@/apis/records/videos'
import { getVideoRecommendList } from '@/apis/videos'
import { usePagedList, type PagedListOptions, type PageRequest } from '@/composables'
import { toVideos, type Video, type VideoList } from './video'

export const RECOMMENDED_PAGE_SIZE = 5

/** By default, lists leave out the highlights of classes. Set `videoType` to get only highlights. */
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
  loadPage(request: PageRequest<Video, VideoFilter>): Promise<ShortVideoPage | null>
  /** If true, the list only ends with an empty page. By default, it ends with the first page that isn't full. */
  endsWithEmptyPage?: boolean
}

/** A list of short videos. `useRecommendedVideos` and `favorites.ts` create the lists that pages show. */
export function useVideoList({ loadPage, endsWithEmptyPage, ...listOptions }: VideoListOptions): VideoList {
  // With `true`, `usePagedList` requests further pages until one is empty. With `undefined`, it stops at the first page
  // that isn't full.
  const hasMore = endsWithEmptyPage ? true : undefined
  let isSelfCheckAllowed = false

  const list = usePagedList<Video, VideoFilter>({
    ...listOptions,
    getKey: (video) => video.key,
    async load(request) {
      const response = requireData(await loadPage(request))
      // Videos that the app has taken from its storage come without `auth`.
      if (response.auth !== undefined && request.isLatest()) isSelfCheckAllowed = Boolean(response.auth)
      return { rows: toVideos(response, request.page), hasMore }
    },
  })

  /**
   * Loads new URLs for a video. No endpoint returns a single video, so this requests recommendations that start with
   * it. If that fails, the video keeps its old URLs.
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
