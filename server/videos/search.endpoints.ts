/**
 * The endpoints with which users find short videos: the search for videos, the search of the home tab, and the scanner.
 */

import { addSearchSource } from '../database/catalogue/search'
import { getListedLessons, getStudyCount } from '../database/lessons/lessons'
import { feedVideos } from '../database/videos/shortVideos'
import { defineEndpoints } from '../core/endpoints'
import { createQrCodePng } from '../core/pictures/qrCode'

// Registers the videos with the search of the home tab.
addSearchSource('video', () => feedVideos)

export default defineEndpoints({
  getVideoSearchList: ({ fields: { searchKey } }) => {
    const videos = searchKey ? feedVideos.filter(({ title }) => title.includes(searchKey)) : []
    return { videoSearchInfoPojoList: videos.map(({ id, title }) => ({ id, videoName: title })), total: videos.length }
  },
  /** The popular videos that the search page suggests. These are long videos, which are lessons. */
  getPopularVideos: ({ db }) =>
    getListedLessons('video')
      .toSorted((a, b) => getStudyCount(db, b) - getStudyCount(db, a))
      .map(({ id, title }) => ({ id, videoName: title })),

  /**
   * A QR code to try the scanner with: the link to a video that the user 1002 has shared. It contains the server's
   * address, which is only known while the server runs.
   */
  '/codes/video.png': {
    raw: (_, { origin }) => {
      const link = `${origin}/pages/home/swiperVideoList/SwiperVideoList?vId=7003&promoteId=1002`
      return new Response(new Uint8Array(createQrCodePng(link)), { headers: { 'content-type': 'image/png' } })
    },
  },
})
