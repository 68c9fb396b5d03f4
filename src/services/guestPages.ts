/** What an iOS guest may look at without an account. */
const PAGES = new Set(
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

/** Web pages and live rooms. */
export const isForMembers = (link: string) => /webView|appletLive|wxLive|live\/Live/.test(link)

/** Whether a link leads to such a page; web addresses never do. */
export const isOpenToGuests = (link = '') =>
  PAGES.has(link.trim().replace(/^\//, '').split('?')[0]) && !isForMembers(link)
