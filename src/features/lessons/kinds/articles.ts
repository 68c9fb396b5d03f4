import type { ArticleRecord } from '@/apis/records/lessons'
import { getArticleDetail } from '@/apis/study'
import { linkTo, WITHDRAWN, type DetailKind } from './kind'
import { commonOf } from './lesson'

export const article: DetailKind<ArticleRecord> = {
  path: 'pages/home/imageAndTextDetails/ImageAndTextDetails',
  ids: ['articleId', 'courseId'],
  load: ({ id }) => getArticleDetail({ articleId: id }),
  lessonOf: (record) => ({
    ...commonOf(record),
    title: record.articleTitle,
    picture: record.articleLogo,
    sound: record,
    texts: [{ html: record.articleContent }],
    reading: record.recommendReadPojoList,
  }),
  reloads: 'onReturn',
  withdrawn: WITHDRAWN,
  play: 2,
  neighbours: () => ({}),
  board: '用户留言',
  posts: { type: 3, resourceType: 2 },
  mark: 'article',
  write: { title: '写留言', type: 'article' },
  favourite: 'article',
  shared: ({ id }) => ({
    path: linkTo(article.path, { articleId: id }),
    resource: { resourceId: id, resourceType: 2 },
  }),
}

/** An article out of the review of a practical class. */
export const excellentArticle: DetailKind<ArticleRecord> = {
  ...article,
  path: 'pages/practicalUser/previousReview/courseDetail/index',
  lessonOf: (record) => ({ ...article.lessonOf(record), publisher: undefined, group: undefined, reading: undefined }),
  play: 30,
  listless: true,
  posts: { type: 6, resourceType: 2, hideSource: true },
  write: { title: '写留言', type: 'excellentArticle' },
  favourite: 'excellentArticle',
  shared: ({ id, query }) => ({
    path: linkTo(excellentArticle.path, { articleId: id, title: query.title ?? '' }),
    resource: { resourceId: '', resourceType: 2 },
  }),
}
