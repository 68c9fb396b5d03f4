/*
 * Turns stored pieces into the responses of the detail pages and the ranking. Each detail endpoint
 * looks its piece up by an id from the request and rejects the request if there is none. Then it
 * combines the fields that all kinds share with its own names for the title, cover and text. The
 * ranking endpoint looks up no single piece and formats an ordered list instead.
 */
import { LECTURE_GONE } from '../../src/apis/records/lessons'
import { isFavourite } from '../database/account/favourites'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { formatDuration } from '../core/time'
import { html, neighbours, pieceOf, ranking, type Kind, type Piece } from '../database/lessons/content'
import { readerFields, readingFor, soundOf } from '../database/lessons/fields'

/** Articles, audio lessons, lectures and long videos, which are free for all users, and the rankings of the month. */

const SUMMARY_LENGTH = 50
const HTML_TAGS = /<[^>]*>/g
/**
 * Tags are removed before the cut, so the limit counts only text and can't leave half a tag at the
 * end.
 */
const getSummary = ({ text }: Piece) => html(text, '').replace(HTML_TAGS, '').slice(0, SUMMARY_LENGTH)

function getCommonFields(call: Call, piece: Piece) {
  // The defaults fill in a side that `neighbours` leaves undefined, but a null would pass through.
  const { pre = '', next = '' } = neighbours(piece)
  return {
    ...readerFields(call),
    shelves: piece.onShelf,
    publisherName: piece.expert.name,
    publisherLogo: piece.expert.avatar,
    publishTime: piece.created,
    favorites: isFavourite(call, piece),
    pre,
    next,
    shareTitle: piece.title,
    shareContent: getSummary(piece),
    shareLogo: piece.cover,
  }
}

function getAudioDetail(call: Call) {
  const audio = pieceOf('audio', call.fields.audioId) ?? rejectRequest('音频不存在')
  return {
    ...getCommonFields(call, audio),
    ...soundOf(call, audio),
    audioTitle: audio.title,
    audioLogo: audio.cover,
    audioIntroduction: html(audio.text, call.origin),
    recommendReadPojoList: readingFor(audio),
  }
}

const KIND_BY_RANK_TYPE: Record<string, Kind> = { 1: 'course', 2: 'video', 3: 'audio' }
const RANKING_LENGTH = 50
/** The most popular videos are featured. */
const FEATURED_VIDEO_COUNT = 3
/**
 * The result is a number below 10,000 and a string from there on: 9,999 stays 9999, and 12,345
 * becomes `1.2万`.
 */
const formatCount = (count: number) => (count < 10_000 ? count : `${(count / 10_000).toFixed(1)}万`)

export default defineEndpoints({
  getArticleDetail: (call) => {
    const article = pieceOf('article', call.fields.articleId) ?? rejectRequest('文章不存在')
    return {
      ...getCommonFields(call, article),
      ...soundOf(call, article),
      articleTitle: article.title,
      articleLogo: article.cover,
      articleContent: html(article.text, call.origin),
      recommendReadPojoList: readingFor(article),
    }
  },
  getAudioDetail,
  getSpecialAudioDetail: getAudioDetail,

  getPublicLectureDetail: (call) => {
    // Unlike the other kinds, a missing lecture is rejected with a code that the app's own source
    // defines, so it can be told apart from other rejections.
    const lecture = pieceOf('publicLecture', call.fields.publicLectureId) ?? rejectWithCode(LECTURE_GONE, '讲座不存在')
    // Only these four are taken over, because this response has its own names for sharing and a
    // fixed publisher. The expert appears as `lectureName` instead.
    const { shelves, favorites, pre, next } = getCommonFields(call, lecture)
    return {
      ...readerFields(call),
      shelves,
      favorites,
      pre,
      next,
      title: lecture.title,
      showImg: lecture.cover,
      lectureName: lecture.expert.name,
      lectureCompany: lecture.host,
      publisherName: 'Velmora课堂',
      publisherLogo: '/static/icon/logo.png',
      createTime: lecture.created,
      content: html(lecture.text, call.origin),
      playAddress: lecture.path && call.origin + lecture.path,
      duration: formatDuration(lecture.seconds),
      shareDiscript: getSummary(lecture),
      shareImgUrl: lecture.cover,
    }
  },

  getVideoDetail: (call) => {
    const { db, origin, fields } = call
    const piece = pieceOf('video', fields.videoId) ?? rejectRequest('视频不存在')
    const { video, expert } = piece
    // The same ranking as in `getMainRankList`, cut to three rows. A video is `recommended` if its
    // id is among them.
    const featuredVideos = ranking(db, 'video', FEATURED_VIDEO_COUNT)
    // A piece without a `video` still gets a response, just with no address or duration.
    return {
      ...getCommonFields(call, piece),
      videoTitle: piece.title,
      videoLogo: piece.cover,
      recommended: featuredVideos.some(({ id }) => id === piece.id),
      resourceAddress: video && origin + video.path,
      resourceDuration: video?.seconds,
      teacherIntroduction: html(`**${expert.name}**，${expert.job}${expert.about}`, origin),
      videoIntroduction: html(piece.text, origin),
      recommendReadPojoList: undefined,
    }
  },

  getMainRankList: ({ db, fields }) => {
    const kind = findByKey(KIND_BY_RANK_TYPE, fields.rankType)
    // An unknown `rankType` leads to two empty lists and not to a rejection.
    const rows = kind ? ranking(db, kind, RANKING_LENGTH) : []
    // Both lists come from the same rows, so their order matches. `readCounts` must follow the
    // spread to replace the raw number.
    return {
      mainRankVOList: rows.map((row) => ({ ...row, readCounts: formatCount(row.readCounts) })),
      resourceIdList: rows.map(({ id }) => id),
    }
  },
})
