import { getArticleDetail } from '@/apis/lessons'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { ArticleRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { toCommonLessonFields } from './lesson'
import { LESSON_WITHDRAWN_NOTICE, type LessonKind } from './lessonKind'

export const articleKind: LessonKind<ArticleRecord> = {
  path: 'pages/home/imageAndTextDetails/ImageAndTextDetails',
  idParams: ['articleId', 'courseId'], // Some links call the id of an article `courseId`.
  load: ({ id }) => getArticleDetail({ articleId: id }),
  toLesson: (record) => ({
    ...toCommonLessonFields(record),
    title: record.articleTitle,
    picture: record.articleLogo,
    audio: record,
    sections: [{ html: record.articleContent }],
    recommendedReading: record.recommendReadPojoList,
  }),
  reloadsOnReturn: true,
  withdrawnNotice: LESSON_WITHDRAWN_NOTICE,
  itemType: ITEM_TYPE.ARTICLE,
  hasNeighbors: true,
  boardTitle: '用户留言',
  posts: { lessonType: POST_LESSON_TYPE.ARTICLE },
  studyReportType: 'article',
  writePage: { title: '写留言', type: 'article' },
  favoriteType: 'article',
  getShareTarget: ({ id }) => ({
    path: buildLink(articleKind.path, { articleId: id }),
    resource: { resourceId: id, resourceType: POST_LESSON_TYPE.ARTICLE },
  }),
}

/**
 * An article in the review of a past practical class. The server calls it "excellent article". Its page works like that
 * of other articles, but has no publisher, study group or recommended reading.
 */
export const classReviewArticleKind: LessonKind<ArticleRecord> = {
  ...articleKind,
  path: 'pages/practicalUser/previousReview/courseDetail/index',
  toLesson: (record) => ({
    ...articleKind.toLesson(record),
    publisher: undefined,
    studyGroup: undefined,
    recommendedReading: undefined,
  }),
  itemType: ITEM_TYPE.CLASS_REVIEW_ARTICLE,
  hidesListButton: true,
  posts: { lessonType: POST_LESSON_TYPE.ARTICLE, isClassReview: true },
  writePage: { ...articleKind.writePage, type: 'excellentArticle' },
  favoriteType: 'excellentArticle',
  getShareTarget: ({ id, query }) => ({
    // The title bar shows the `title` of the link.
    path: buildLink(classReviewArticleKind.path, { articleId: id, title: query.title ?? '' }),
    // The server expects an empty id for the articles of class reviews.
    resource: { resourceId: '', resourceType: POST_LESSON_TYPE.ARTICLE },
  }),
}
