import { favourites, favouritesOf, isFavourite, lessonKept } from '../database/account/favourites'
import { getStreamUrl } from '../database/media/streams'
import { columnOf, html, neighbours, pasted, pieceOf, readsOf } from '../database/lessons/content'
import { mayGive } from '../database/catalogue/gifts'
import { formatYuan } from '../database/payment/orders'
import { buyStatus, soundFor } from '../database/membership/ownership'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { readerFields, readingFor, soundOf } from '../database/lessons/fields'

/** Courses, and the user's favourites of all kinds. */

const PLATFORM_WRITER_ID = 1
/** The text of this course ends with one that editors have pasted from another website, with unusual HTML. */
const COURSE_WITH_PASTED_TEXT = 2001

function getCourseDetail(call: Call) {
  const { db, user, origin, fields } = call
  const course = pieceOf('course', fields.courseId) ?? rejectRequest('课程不存在')
  const { id, title, text, cover, video, expert, created, free, price, onShelf } = course
  // Courses of gift packages belong to no column.
  const column = columnOf(course.columnId) ?? {
    id: 0,
    name: course.columnName,
    writerId: PLATFORM_WRITER_ID,
    price: 0,
    line: title,
  }
  const { pre = '', next = '' } = neighbours(course)
  return {
    ...soundOf(call, soundFor(db, user, course)),
    courseId: id,
    columnId: column.id,
    columnName: column.name,
    shelves: onShelf,
    courseTitle: title,
    courseContent: html(text, origin) + (id === COURSE_WITH_PASTED_TEXT ? pasted(origin) : ''),
    courseLogo: cover,
    readCounts: readsOf(db, course),
    videoAddress: video && origin + video.path,
    videoM3u8Url: getStreamUrl(video?.path, origin),
    videoLogo: video && cover,
    videoDuration: video?.seconds ?? 0,
    publisherLogo: expert.avatar,
    publisherName: column.writerId === PLATFORM_WRITER_ID ? 'Velmora课堂' : expert.name,
    expertName: expert.name,
    publishTime: created,
    writerId: column.writerId,
    courseBeFree: free,
    userBuyStatus: buyStatus(db, user, course),
    coursePrice: formatYuan(price),
    columnPrice: formatYuan(column.price),
    courseGiving: mayGive(db, user, course),
    favorites: isFavourite(call, course),
    ...readerFields(call),
    recommendReadPojoList: readingFor(course),
    pre,
    next,
    shareTitle: title,
    shareContent: column.line,
    shareLogo: cover,
  }
}

const FAVOURITE_TYPES = ['course', 'article', 'audio', 'video', 'publicLecture', 'excellentArticle', 'excellentVideo']

/** The favourite that the request names, in the form `<type> <id>` in which favourites are stored. */
function getRequestedFavourite(call: Call): string {
  call.requireUser()
  const { id, type } = call.fields
  if (!Number(id) || !FAVOURITE_TYPES.includes(type)) rejectRequest('内容不存在')
  return `${type} ${id}`
}

function storeFavourites(call: Call, newFavourites: string[]) {
  favourites(call.db).set(call.requireUser().userId, newFavourites)
}

export default defineEndpoints({
  getCourseDetail,
  addFavorites: (call) => {
    const addedFavourite = getRequestedFavourite(call)
    const otherFavourites = favouritesOf(call).filter((favourite) => favourite !== addedFavourite)
    storeFavourites(call, [addedFavourite, ...otherFavourites])
    return true
  },
  removeFavorites: (call) => {
    const removedLesson = lessonKept(getRequestedFavourite(call))
    const otherFavourites = favouritesOf(call).filter((favourite) => lessonKept(favourite) !== removedLesson)
    storeFavourites(call, otherFavourites)
    return true
  },
})
