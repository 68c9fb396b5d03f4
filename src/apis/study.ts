/*
 * Binds server paths to typed constants by calling `endpoint` once for each as the module loads.
 * The type argument describes the expected answer to the compiler alone, so nothing here checks
 * what the server really sends. `submitLesson` is the one request with an option: its body goes
 * through `addSource`, which reads the shared `contentSource`. The code that opens an item
 * therefore has to set that source before the lesson is submitted. Constants and paths don't
 * always share a name, so search by the path too.
 */
import { contentSource } from './contentSource'
import { endpoint } from './endpoint'
import type {
  ActivityComments,
  AnswerActivityDetail,
  AnswerTopic,
  Contest,
  DrawTicket,
  LotteryActivityDetail,
  LotteryResult,
  YearReport,
} from './records/campaigns'
import type { CoachPermission, CountryCodeList, FavoritesList, TrainUserPage } from './records/account'
import type { Envelope, Fields } from './http'
import type {
  ArticleListPage,
  AudioListPage,
  ColumnProfileInfo,
  CourseListPage,
  GiftPackageCourse,
  GivingCourseDetail,
  LectureListPage,
  SearchResponse,
  TeacherColumnPage,
  TeacherCourseListPage,
  TeacherIntroduction,
  VideoListPage,
  WeeklyFilter,
  WeeklyPage,
} from './records/catalogue'
import type {
  ArticleRecord,
  AudioRecord,
  CampLessonList,
  CampLessonRecord,
  CampIntro,
  CampQuiz,
  CampShareStage,
  CampSummary,
  CampUnlockVerdict,
  CourseRecord,
  LessonMessage,
  LectureRecord,
  Ranking,
  HomeworkDraft,
  VideoRecord,
} from './records/lessons'
import type { BroadcastAudience, BroadcastCourses, BroadcastInfo } from './records/live'
import type { ColumnPurchaseInfo } from './records/membership'
import type { PlacedOrder } from './records/payment'
import type {
  AccMealConfig,
  LodgingOrder,
  PlacedLodgingOrder,
  TrainingBuyExplain,
  TrainingCampPage,
  TrainingOrder,
  TrainingOrderResult,
  TrainingTicketDetail,
  TrainingTicketUserStatus,
} from './records/training'
import type { GoalLog, GoalRanking, GoalProgress, LegacyGoal } from './records/plans'
import type {
  MessageValidity,
  NamedVideo,
  ClassPhotos,
  ShortVideoPage,
  VideoCategory,
  VideoSearchResult,
} from './records/videos'
import type {
  TeamColumnIntroduce,
  TeamColumnList,
  TeamCourseDetail,
  TeamCourseList,
  TeamVideoInfo,
  TeamVideoList,
} from './records/team'
import type { PosterColumnGroup, ReferrerCandidate, TeamPoster } from './records/referral'

/** Endpoints for lessons, trainings and videos, and for older goals and campaigns. */

export const getAudioList = endpoint<AudioListPage>('/vlmr/web/study/v1.0/getAudioList')
export const getAudioDetail = endpoint<AudioRecord>('/vlmr/web/study/v1.0/getAudioDetail')
/**
 * The list can be missing or null, so default it before looping. A missing `homeworkAdmin` is
 * falsy and so counts as no permission in a plain truth test.
 */
export const getUserLeaveMessage = endpoint<{ userMessageList?: LessonMessage[] | null; homeworkAdmin?: boolean }>(
  '/vlmr/web/study/v1.0/getUserLeaveMessage',
)
/**
 * Null is a possible answer beside true and false. A plain truth test treats it like false;
 * compare with `=== false` where the two must differ.
 */
export const praiseLesson = endpoint<boolean | null>('/vlmr/web/study/v1.0/praiseLesson')
/**
 * The type allows null, so check the draft before reading its fields.
 */
export const selectHomeworkStaging = endpoint<HomeworkDraft | null>('/vlmr/web/study/v1.0/selectHomeworkStaging')
export const saveOrUpdateHomeworkStaging = endpoint('/vlmr/web/study/v1.0/saveOrUpdateHomeworkStaging')
export const getArticleList = endpoint<ArticleListPage>('/vlmr/web/study/v1.0/getArticleList')
export const getArticleDetail = endpoint<ArticleRecord>('/vlmr/web/study/v1.0/getArticleDetail')
export const getVideoList = endpoint<VideoListPage>('/vlmr/web/study/v1.0/getVideoList')
export const getVideoDetail = endpoint<VideoRecord>('/vlmr/web/study/v1.0/getVideoDetail')

/** Checks in for a goal. */
export const submitClock = endpoint('/vlmr/web/study/v1.0/submitClock')
/**
 * The list and `getGoalDetail` share `LegacyGoal`, so a field that one of them may leave out has
 * to be optional for both.
 */
export const getGoalList = endpoint<LegacyGoal[]>('/vlmr/web/study/v1.0/getGoalList')
export const getGoalDetail = endpoint<LegacyGoal>('/vlmr/web/study/v1.0/getGoalDetail')
export const addGoal = endpoint('/vlmr/web/study/v1.0/addGoal')
export const deleteGoal = endpoint('/vlmr/web/study/v1.0/deleteGoal')
/**
 * Despite its name this is typed as the progress of a goal; the ranking comes from `getRankList`.
 */
export const getRankDetail = endpoint<GoalProgress>('/vlmr/web/study/v1.0/getRankDetail')
export const getRankList = endpoint<GoalRanking>('/vlmr/web/study/v1.0/getRankList')
export const getClockLog = endpoint<GoalLog>('/vlmr/web/study/v1.0/getClockLog')

/** Adds how the user found the item, for example by a search. */
function addSource(body: Fields): Fields {
  // Read when the function runs, not when the module loads, so the result depends on the source
  // stored at that moment.
  const source = contentSource.get()
  // Ids are compared as strings, so 42 in the source matches '42' in the body. The check for
  // undefined has to come first: without it, a missing source and a body without `pkId` would both
  // become 'undefined' and match, and the next line would then read a field of undefined.
  const isSameItem = source?.pkId !== undefined && String(source.pkId) === String(body.pkId)
  // A source left over from another item must not be credited to this one. With source 42 and body
  // 43 the fallback is used, as it is when the matching source has no subtype. Because of `??`, a
  // subtype of 0 is kept.
  const subTypeOfResource = isSameItem ? (source.subTypeOfResource ?? '') : ''
  // Returns a copy, so the caller's object stays unchanged. The new field comes after the spread
  // and thus replaces a `subTypeOfResource` that the caller has passed.
  return { ...body, subTypeOfResource }
}
/**
 * Passes the function itself, not its result, so that the source can be looked up per request.
 * Callers have to include `pkId` in the body, or no source can match.
 */
export const submitLesson = endpoint('/vlmr/web/study/v1.0/submitLesson', { fields: addSource })

export const getCourseList = endpoint<CourseListPage>('/vlmr/web/study/v1.0/getCourseList')
/**
 * Can be null, unlike the audio, article and video details above, so a page needs a branch for a
 * course without a record.
 */
export const getCourseDetail = endpoint<CourseRecord | null>('/vlmr/web/study/v1.0/getCourseDetail')
export const getPublicLectureList = endpoint<LectureListPage>('/vlmr/web/study/v1.0/getPublicLectureList')
export const getPublicLectureDetail = endpoint<LectureRecord>('/vlmr/web/study/v1.0/getPublicLectureDetail')
/**
 * A constant like the others, despite the capital letter; the same goes for `TeacherBrief`. The
 * type of the answer is `TeacherColumnPage`.
 */
export const TeacherColumn = endpoint<TeacherColumnPage>('/vlmr/web/study/v1.0/TeacherColumn')
export const getFamousTeacherCourseList = endpoint<TeacherCourseListPage>(
  '/vlmr/web/study/v1.0/getFamousTeacherCourseList',
)
export const TeacherBrief = endpoint<TeacherIntroduction>('/vlmr/web/study/v1.0/TeacherBrief')

export const getActivityLecturerList = endpoint<Contest>('/vlmr/web/study/v1.0/getActivityLecturerList')
export const getActivityCommentList = endpoint<ActivityComments>('/vlmr/web/study/v1.0/getActivityCommentList')
export const addClickScore = endpoint('/vlmr/web/study/v1.0/addClickScore')
export const submitActivityComment = endpoint('/vlmr/web/study/v1.0/submitActivityComment')
export const addPlayAllScore = endpoint('/vlmr/web/study/v1.0/addPlayAllScore')
export const addPlayScore = endpoint('/vlmr/web/study/v1.0/addPlayScore')

export const getGivingCourseDetail = endpoint<GivingCourseDetail>('/vlmr/web/study/v1.0/getGivingCourseDetail')
/**
 * Typed as what is needed to buy a column. The introduction of a teacher comes from
 * `TeacherBrief`.
 */
export const getTeacherDetail = endpoint<ColumnPurchaseInfo>('/vlmr/web/study/v1.0/getTeacherDetail')
/**
 * `PlacedOrder` is the one from `records/payment`. The shop has a type of the same name in
 * `records/shop`, so take care with automatic imports.
 */
export const generateOrderNO = endpoint<PlacedOrder | null>('/vlmr/web/study/v1.0/generateOrderNO')
/**
 * The type argument is the whole envelope instead of only its data, so callers read the outcome
 * from the envelope. `teamGivingLesson` works the same way.
 */
export const givingLesson = endpoint<Envelope>('/vlmr/web/study/v1.0/givingLesson')
export const searchForMain = endpoint<SearchResponse>('/vlmr/web/study/v1.0/searchForMain')
export const isReceive = endpoint<boolean | null>('/vlmr/web/study/v1.0/isReceive')
export const collectGiftPackage = endpoint('/vlmr/web/study/v1.0/collectGiftPackage')
/**
 * Both the answer and the list in it can be null, and the list can be missing. Use optional
 * chaining and a default before looping.
 */
export const getGiftPackageList = endpoint<{ giftPackagePojoList?: GiftPackageCourse[] } | null>(
  '/vlmr/web/study/v1.0/getGiftPackageList',
)

export const checkUserPhoneNotExists = endpoint('/vlmr/web/study/v1.0/checkUserPhoneNotExists')
export const favoritesList = endpoint<FavoritesList>('/vlmr/web/study/v1.0/favoritesList')
export const addFavorites = endpoint<boolean | null>('/vlmr/web/study/v1.0/addFavorites')
export const removeFavorites = endpoint<boolean | null>('/vlmr/web/study/v1.0/removeFavorites')

export const pushQRCodeIOS = endpoint('/vlmr/web/study/v1.0/pushQRCodeIOS')
/**
 * Shares `TrainingOrder` with `getUnpaidOrder`, so a change to the type affects both paid and
 * unpaid views.
 */
export const getMyTicketDetail = endpoint<TrainingOrder>('/vlmr/web/study/v1.0/getMyTicketDetail')
export const trainingGenerateOrder = endpoint<TrainingOrderResult | null>('/vlmr/web/study/v1.0/trainingGenerateOrder')
export const closeOrder = endpoint('/vlmr/web/study/v1.0/closeOrder')
export const getUnpaidOrder = endpoint<TrainingOrder>('/vlmr/web/study/v1.0/getUnpaidOrder')

export const getZarvicCourseList = endpoint<CampLessonList>('/vlmr/web/study/v1.0/getZarvicCourseList')
/**
 * Answers with a verdict object, not a boolean. The object itself is truthy even if the verdict is
 * negative, so test its fields.
 */
export const judgeZarvicTrainingClickCourse = endpoint<CampUnlockVerdict>(
  '/vlmr/web/study/v1.0/judgeZarvicTrainingClickCourse',
)
export const getZarvicTrainingShareStageInfo = endpoint<CampShareStage>(
  '/vlmr/web/study/v1.0/getZarvicTrainingShareStageInfo',
)
export const zarvicCourseDetail = endpoint<CampLessonRecord>('/vlmr/web/study/v1.0/zarvicCourseDetail')
export const saveZarvicMessageLike = endpoint<boolean | null>('/vlmr/web/study/v1.0/saveZarvicMessageLike')
export const getZarvicTrainingIntroduction = endpoint<CampIntro>('/vlmr/web/study/v1.0/getZarvicTrainingIntroduction')

export const pushQRCodeTeam = endpoint('/vlmr/web/study/v1.0/pushQRCodeTeam')
export const getMainListSecond = endpoint('/vlmr/web/study/v1.0/getMainListSecond')
/**
 * Has the same type as `getAudioDetail`, so code that handles one record can handle the other.
 */
export const getSpecialAudioDetail = endpoint<AudioRecord>('/vlmr/web/study/v1.0/getSpecialAudioDetail')

/**
 * This path has no version segment, unlike those above. Versions differ from path to path, so
 * don't derive one path from another.
 */
export const getViewCount = endpoint<BroadcastAudience>('/vlmr/web/study/getViewCount')

export const getTrainingTicketDetail = endpoint<TrainingTicketDetail>('/vlmr/web/study/getTrainingTicketDetail')
export const getTrainingTicketUserStatus = endpoint<TrainingTicketUserStatus>(
  '/vlmr/web/study/getTrainingTicketUserStatus',
)
export const getBuyTicketExplain = endpoint<TrainingBuyExplain>('/vlmr/web/study/getBuyTicketExplain')
export const buyTicketCheck = endpoint('/vlmr/web/study/buyTicketCheck')

export const getLotteryActivityDetail = endpoint<LotteryActivityDetail>('/vlmr/web/study/getLotteryActivityDetail')
export const getLotteryResultList = endpoint<LotteryResult>('/vlmr/web/study/getLotteryResultList')
export const getLotteryTicket = endpoint<DrawTicket>('/vlmr/web/study/getLotteryTicket')
export const getYearReport = endpoint<YearReport>('/vlmr/web/study/getYearReport')

/**
 * The quiz campaigns reuse types of the lottery: `LotteryResult` for the results and `DrawTicket`
 * for the ticket. Changing either type affects both kinds of campaign.
 */
export const getAnswerActivityDetail = endpoint<AnswerActivityDetail>('/vlmr/web/study/getAnswerActivityDetail')
export const getAnswerTopicList = endpoint<{ topicPojoList?: AnswerTopic[] }>('/vlmr/web/study/getAnswerTopicList')
export const getAnswerResultList = endpoint<LotteryResult>('/vlmr/web/study/getAnswerResultList')
export const saveTopicStatus = endpoint('/vlmr/web/study/saveTopicStatus')
export const getAnswerTicket = endpoint<DrawTicket>('/vlmr/web/study/getAnswerTicket')

export const getTeamGivingCourseDetail = endpoint<GivingCourseDetail>('/vlmr/web/study/getTeamGivingCourseDetail')
/**
 * The data in the envelope can be null, and `isOverdue` can be missing. Compare with `=== true` to
 * treat both cases as not overdue.
 */
export const teamGivingLesson = endpoint<Envelope<{ isOverdue?: boolean } | null>>('/vlmr/web/study/teamGivingLesson')
export const addHomeworkBlacklist = endpoint('/vlmr/web/study/addHomeworkBlacklist')
export const columnProfile = endpoint<ColumnProfileInfo>('/vlmr/web/study/columnProfile')
export const getColumnRelative = endpoint<PosterColumnGroup[]>('/vlmr/web/study/getColumnRelative')
export const getPromoteList = endpoint<ReferrerCandidate[]>('/vlmr/web/study/getPromoteList')
export const teamInvitePoster = endpoint<TeamPoster>('/vlmr/web/study/teamInvitePoster')

export const buyFreeVip = endpoint('/vlmr/web/study/buyFreeVip')
export const getTrainingCampList = endpoint<TrainingCampPage | null>('/vlmr/web/study/getTrainingCampList')
export const messageValid = endpoint<MessageValidity | null>('/vlmr/web/study/messageValid')

/**
 * Not the same as `getTrainingCampList`, which is typed as a page and can be null. Here the answer
 * is an object whose list may be missing.
 */
export const getTrainingList = endpoint<{ trainingList?: CampSummary[] }>('/vlmr/web/study/zarvic/getTrainingList')
export const unlockQuestion = endpoint<CampQuiz>('/vlmr/web/study/answer/unlockQuestion')

/**
 * `team.ts` declares the team columns, courses and videos under the same names and paths. If a
 * path changes, change it in both places, and check which module a caller imports from.
 */
export const getTeamColumnList = endpoint<TeamColumnList>('/vlmr/web/study/v3.7.200/getTeamColumnList')
export const getTeamColumnIntroduce = endpoint<TeamColumnIntroduce>('/vlmr/web/study/v3.7.200/getTeamColumnIntroduce')
export const getTeamCourseList = endpoint<TeamCourseList>('/vlmr/web/study/v3.7.200/getTeamCourseList')
export const getTeamCourseDetail = endpoint<TeamCourseDetail>('/vlmr/web/study/v3.7.200/getTeamCourseDetail')
export const getTeamHomeworkFunction = endpoint('/vlmr/web/study/v3.7.200/getTeamHomeworkFunction')

export const generatePracticeOrderNo = endpoint('/vlmr/web/study/v3.7.300/generatePracticeOrderNo')
export const getTeamVideoList = endpoint<TeamVideoList>('/vlmr/web/study/v3.7.600/getTeamVideoList')
export const getTeamVideoDetail = endpoint<TeamVideoInfo>('/vlmr/web/study/v3.7.600/getTeamVideoDetail')

/**
 * Shares its nullable page type with `videoCollectionList`, so the same paging code can serve both
 * once it handles null.
 */
export const getVideoRecommendList = endpoint<ShortVideoPage | null>('/vlmr/web/study/3.9.100/getVideoRecommendList')
export const videoPraise = endpoint('/vlmr/web/study/3.9.100/videoPraise')
export const shortVideoResourceBanned = endpoint('/vlmr/web/study/3.9.100/shortVideoResourceBanned')
export const videoCollectionList = endpoint<ShortVideoPage | null>('/vlmr/web/study/3.9.100/videoCollectionList')
export const videoShare = endpoint('/vlmr/web/study/3.9.100/videoShare')

export const getCategoryList = endpoint<VideoCategory[] | null>('/vlmr/web/study/4.0.300/getCategoryList')
export const getVideoSearchList = endpoint<VideoSearchResult | null>('/vlmr/web/study/4.0.300/getVideoSearchList')
/**
 * The version has a "v" here but not in the neighboring paths. It is part of the path, so keep it
 * as it is.
 */
export const getMainRankList = endpoint<Ranking>('/vlmr/web/study/v4.0.400/getMainRankList')
export const forgetThePassword = endpoint('/vlmr/web/study/4.1.100/forgetThePassword')
export const getWeeklyUpdatesScreen = endpoint<WeeklyFilter[] | null>('/vlmr/web/study/4.1.405/getWeeklyUpdatesScreen')
export const getWeeklyUpdates = endpoint<WeeklyPage>('/vlmr/web/study/4.1.405/getWeeklyUpdates')
export const getPopularVideos = endpoint<NamedVideo[] | null>('/vlmr/web/study/4.1.500/getPopularVideos')
export const getTrainList = endpoint<TrainUserPage>('/vlmr/web/study/4.1.440/getTrainList')

/**
 * The path spells "BroadCast" with a capital C, while the next one has "Broadcast". Paths can be
 * case-sensitive, so don't align the two.
 */
export const getLiveInfo = endpoint<BroadcastInfo>('/vlmr/web/study/getBroadCastInfo')
export const getLiveCourse = endpoint<BroadcastCourses>('/vlmr/web/study/getBroadcastPromotionList')
/** The countries with their calling codes. */
export const getList = endpoint<CountryCodeList>('/vlmr/web/study/v1.0/countryCode')
export const zarvicSubmitAnswer = endpoint('/vlmr/web/study/answer/submitAnswer')
/**
 * The configuration and the created order can be null, but the order's detail is typed without
 * null. Creating and reading an order also give different types, so a new order can't stand in for
 * its detail.
 */
export const getTrainAccMealConfig = endpoint<AccMealConfig | null>('/vlmr/web/study/4.4.360/accMeal/config')
export const createTrainAccMealOrder = endpoint<PlacedLodgingOrder | null>(
  '/vlmr/web/study/4.4.360/accMeal/order/create',
)
/**
 * The name doesn't fit the request: the path asks for a list of highlights, and the answer is
 * typed as photos of classes.
 */
export const examRegistrationReview = endpoint<ClassPhotos | null>('/vlmr/web/study/v4.3.700/getWonderfulList')
export const getTrainAccMealOrderDetail = endpoint<LodgingOrder>('/vlmr/web/study/4.4.360/accMeal/order/detail')
export const cancelTrainAccMealOrder = endpoint('/vlmr/web/study/4.4.360/accMeal/order/cancel')

export const addVideoPlayCount = endpoint('/vlmr/study/v1.0/addVideoPlayCount')

/**
 * Starts with `/study`, without the `/vlmr` prefix of the paths above, yet gives the same type as
 * `searchForMain`.
 */
export const getSearchCourseList = endpoint<SearchResponse>('/study/v1.0/getSearchCourseList')

export const loadCoachPermission = endpoint<CoachPermission>('/study/train/loadCoachPermission')
