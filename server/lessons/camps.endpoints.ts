/**
 * The endpoints for training camps and their lessons. Those for unlocking a lesson are in `campUnlocking.endpoints.ts`.
 */

import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, type Call } from '../core/endpoints'
import { requireOpenCamp, requireUnlockedLesson } from '../database/lessons/campAccess'
import {
  addHelper,
  getCampProgress,
  getCampLessonStudyCount,
  isUnlocked,
  type CampProgress,
} from '../database/lessons/campProgress'
import {
  camps,
  findCampLesson,
  findStage,
  getPublishedLessons,
  type Camp,
  type CampLesson,
} from '../database/lessons/camps'
import { getViewerFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { definePlaylist } from '../database/player/playlists'
import { recordFinishedItem } from '../database/reports/reports'

/** If you change this, also change the introduction of the first camp, which mentions the number. */
const POINTS_PER_LESSON = 10

// The player plays a list from its last item to its first, so the first lesson has to be the last item.
definePlaylist(ITEM_TYPE.CAMP_LESSON, (request) => {
  const { campId } = requireUnlockedLesson(request, request.fields.id)
  const progress = getCampProgress(request.db, request.user?.userId)
  const lessons = getPublishedLessons(requireOpenCamp(campId))
  return lessons.filter((lesson) => isUnlocked(progress, lesson)).reverse()
})

/**
 * Records that the user has opened an invitation, which helps the inviter to unlock a stage. An invitation is a link to
 * the list of lessons, which names the inviter and the stage. Guests can't help, and other links to the list name no
 * stage.
 */
function helpInviter({ db, user, fields }: Call, camp: Camp) {
  const inviterId = Number(fields.shareId)
  const stage = findStage(camp, fields.stageId)
  if (user && stage) addHelper(db, inviterId, user.userId, stage)
}

function toLessonRow({ db, origin }: Call, lesson: CampLesson, progress: CampProgress) {
  const isLessonUnlocked = isUnlocked(progress, lesson)
  return {
    courseId: lesson.id,
    title: lesson.title,
    videoExist: Boolean(lesson.video),
    readCount: getCampLessonStudyCount(db, lesson),
    unlockCourse: isLessonUnlocked,
    // In spite of its name, this field says whether the user has finished the lesson.
    canRead: progress.finishedLessonIds.has(lesson.id),
    playAddress: isLessonUnlocked && lesson.audioPath ? origin + lesson.audioPath : '',
  }
}

/** Returns a lesson that the user has unlocked, or one that was withdrawn: for those, the app only shows a message. */
function requireViewableLesson(call: Call, lessonId: string): CampLesson {
  const lesson = findCampLesson(lessonId)
  if (lesson && !lesson.isPublished) return lesson
  return requireUnlockedLesson(call, lessonId)
}

export default defineEndpoints({
  /** All training camps. */
  getTrainingList: () => ({
    trainingList: camps.map(({ id, isOpen, cover, title }) => ({
      trainingId: id,
      enable: Number(isOpen),
      coverImgUrl: cover,
      trainingTitle: title,
    })),
  }),

  /** The introduction of a camp. */
  getZarvicTrainingIntroduction: ({ fields, origin }) => {
    const { introduction, cover } = requireOpenCamp(fields.trainingId)
    return { introduction: toHtml(introduction, origin), mainImgUrl: cover }
  },

  /** The lessons of a camp, by stage. If the user has opened an invitation, this also helps the inviter. */
  getZarvicCourseList: (call) => {
    const { db, user, fields } = call
    const camp = requireOpenCamp(fields.trainingId)
    helpInviter(call, camp)
    const progress = getCampProgress(db, user?.userId)
    const lessons = getPublishedLessons(camp)
    const finishedLessons = lessons.filter(({ id }) => progress.finishedLessonIds.has(id))
    return {
      title: camp.title,
      mainImgUrl: camp.cover,
      total: lessons.length,
      integral: POINTS_PER_LESSON * finishedLessons.length, // The user's points (积分).
      shareDescribe: camp.subtitle,
      shareImgUrl: camp.cover,
      stageBeanList: camp.stages.map((stage) => {
        const stageLessons = lessons.filter((lesson) => lesson.stage === stage)
        return {
          stageId: stage.id,
          stageName: stage.name,
          stageTotal: stageLessons.length,
          courseBeanList: stageLessons.map((lesson) => toLessonRow(call, lesson, progress)),
        }
      }),
    }
  },

  /** The page of a lesson. */
  zarvicCourseDetail: (call) => {
    const { origin, fields } = call
    const lesson = requireViewableLesson(call, fields.courseId)
    const camp = requireOpenCamp(lesson.campId)
    const { cover, audioPath, video, expert } = lesson
    // Two of the fields have other names here than for other lessons.
    const { userAttention, unconcernedImage, ...otherUserFields } = getViewerFields(call)
    return {
      ...otherUserFields,
      attention: userAttention,
      unconcernImage: unconcernedImage,
      shelves: lesson.isPublished,
      trainingId: camp.id,
      stageId: lesson.stage.id,
      courseTitle: lesson.title,
      content: toHtml(lesson.text, origin),
      detailImgUrl: cover,
      playAddress: audioPath ? origin + audioPath : '',
      duration: lesson.audioSeconds,
      playAddressVideo: video ? origin + video.path : undefined,
      durationVideo: video?.seconds,
      videoImg: video ? cover : undefined,
      lecturerName: expert.name,
      lecturerHeadImgUrl: expert.avatar,
      createTime: lesson.publishedAt,
      showRecommend: true,
      shareDescribe: camp.subtitle,
      shareImgUrl: cover,
    }
  },

  /**
   * The user has started a lesson. Guests can listen to the first lesson, so the server accepts their reports, but
   * doesn't store them. If it rejected them, the app would open the login page.
   */
  addZarvicTrainingStudyLog: (call) => {
    const { db, user, fields } = call
    const { id } = requireUnlockedLesson(call, fields.courseId)
    if (user) getCampProgress(db, user.userId).startedLessonIds.add(id)
  },
  /** The user has finished a lesson. The reports of guests aren't stored here either. */
  completeCampLesson: (call) => {
    const { db, user, fields } = call
    const { id } = requireUnlockedLesson(call, fields.courseId)
    if (!user) return
    const { startedLessonIds, finishedLessonIds } = getCampProgress(db, user.userId)
    startedLessonIds.add(id)
    finishedLessonIds.add(id)
    recordFinishedItem(db, user.userId, 'camp', id)
  },
})
