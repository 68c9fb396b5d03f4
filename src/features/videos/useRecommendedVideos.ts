import { getVideoRecommendList } from '@/apis/videos'
import { RECOMMENDED_PAGE_SIZE, useVideoList, type VideoFilter } from './useVideoList'
import type { VideoList } from './video'

/** The videos that the server recommends. `isFromSearch` says that the user has found the first video by a search. */
export function useRecommendedVideos(getFilter: () => VideoFilter, isFromSearch = false): VideoList {
  let isFirstRequest = true
  return useVideoList({
    getFilter,
    size: RECOMMENDED_PAGE_SIZE,
    endsWithEmptyPage: true,
    loadPage({ page, size, filter }) {
      const isSearch = isFromSearch && isFirstRequest
      isFirstRequest = false
      return getVideoRecommendList({ ...filter, currentPage: page, pageSize: size, isSearch })
    },
  })
}
