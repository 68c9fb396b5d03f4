/** The pages below `pages/home` that iOS users may open without an account. */
const GUEST_PAGES = new Set(
  `
curriculum/Curriculum videoList/videoList videoList/newVideoList swiperVideoList/SwiperVideoList videodDetail/videodDetail
courseDetail/CourseDetail audioDetail/audioDetail imageAndTextList/imageAndTextList imageAndTextDetails/ImageAndTextDetails
teachersList/TeachersList publicLecture/PublicLecture publicLectureDetail/PublicLectureDetail dayClassList/dayClassList
famousTeacherColumn/famousTeacherColumn weeklyNews/WeeklyNews childrenPage/ChildrenPage childrenDayDetail/ChildrenDayDetail
lectureTrain/LectureTrain zarvicTraining/ZarvicTraining zarvicTrainingList/ZarvicTrainingList zarvicTrainingDetail/ZarvicTrainingDetail
collectDetail/CollectDetail MonthlyFocusDetail/MonthlyFocusDetail`
    .trim()
    .split(/\s+/)
    .map((page) => `pages/home/${page}`),
)

/** Whether a link leads to a web page or a live room: these need a login on every phone. */
export const requiresLogin = (link: string) => /webView|appletLive|wxLive|live\/Live/.test(link)

/** Whether a link leads to a page that iOS users may open without an account. Web addresses never do. */
export function isOpenToGuests(link = ''): boolean {
  const path = link.trim().replace(/^\//, '').split('?')[0]
  return GUEST_PAGES.has(path) && !requiresLogin(link)
}
