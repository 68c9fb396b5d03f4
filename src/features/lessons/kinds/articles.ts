import { getArticleDetail } from '@/apis/lessons'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { ArticleRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { toCommonFields } from './lesson'
import { COURSE_WITHDRAWN, type LessonKind } from './lessonKind'

export const articleKind: LessonKind<ArticleRecord> = {
  path: 'pages/home/imageAndTextDetails/ImageAndTextDetails',
  idParams: ['articleId', 'courseId'],
  load: ({ id }) => getArticleDetail({ articleId: id }),
  toLesson: (record) => ({
    ...toCommonFields(record),
    title: record.articleTitle,
    picture: record.articleLogo,
    audio: record,
    texts: [{ html: record.articleContent }],
    recommendedReading: record.recommendReadPojoList,
  }),
  reloadsOnReturn: true,
  withdrawnNotice: COURSE_WITHDRAWN,
  itemType: ITEM_TYPE.ARTICLE,
  getNeighborParams: () => ({}), // The pages of the previous and the next article only need the article's id.
  boardTitle: '用户留言',
  posts: { lessonType: POST_LESSON_TYPE.ARTICLE },
  studyKind: 'article',
  writePage: { title: '写留言', type: 'article' },
  favoriteType: 'article',
  getShareTarget: ({ id }) => ({
    path: buildLink(articleKind.path, { articleId: id }),
    resource: { resourceId: id, resourceType: POST_LESSON_TYPE.ARTICLE },
  }),
}

/** An article in the review of a practical class. */
export const excellentArticleKind: LessonKind<ArticleRecord> = {
  ...articleKind,
  path: 'pages/practicalUser/previousReview/courseDetail/index',
  toLesson: (record) => ({
    ...articleKind.toLesson(record),
    publisher: undefined,
    studyGroup: undefined,
    recommendedReading: undefined,
  }),
  itemType: ITEM_TYPE.EXCELLENT_ARTICLE,
  hidesListButton: true,
  posts: { lessonType: POST_LESSON_TYPE.ARTICLE, isClassReview: true },
  writePage: { title: '写留言', type: 'excellentArticle' },
  favoriteType: 'excellentArticle',
  getShareTarget: ({ id, query }) => ({
    path: buildLink(excellentArticleKind.path, { articleId: id, title: query.title ?? '' }),
    // For these articles, the server expects no id.
    resource: { resourceId: '', resourceType: POST_LESSON_TYPE.ARTICLE },
  }),
}
