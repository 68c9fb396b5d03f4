import type { ArticleRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { getArticleDetail } from '@/apis/study'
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
  withdrawn: COURSE_WITHDRAWN,
  playType: ITEM_TYPE.ARTICLE,
  getNeighbourParams: () => ({}),
  boardTitle: '用户留言',
  posts: { type: 3, resourceType: 2 },
  studyKind: 'article',
  writePage: { title: '写留言', type: 'article' },
  favouriteType: 'article',
  getShareTarget: ({ id }) => ({
    path: buildLink(articleKind.path, { articleId: id }),
    resource: { resourceId: id, resourceType: 2 },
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
  playType: ITEM_TYPE.EXCELLENT_ARTICLE,
  hidesListButton: true,
  posts: { type: 6, resourceType: 2, hideSource: true },
  writePage: { title: '写留言', type: 'excellentArticle' },
  favouriteType: 'excellentArticle',
  getShareTarget: ({ id, query }) => ({
    path: buildLink(excellentArticleKind.path, { articleId: id, title: query.title ?? '' }),
    resource: { resourceId: '', resourceType: 2 },
  }),
}
