import { getVideoRecommendList } from '@/apis/videos'
import { RECOMMENDED_PAGE_SIZE, useVideoList, type RecommendedFilter } from './useVideoList'
import type { VideoList } from './video'

/** The videos that the server recommends. `isFromSearch`: the user has found the first video by a search. */
export function useRecommendedVideos(getFilter: () => RecommendedFilter, isFromSearch = false): VideoList {
  let isFirstRequest = true
  return useVideoList<RecommendedFilter>({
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
