import type { Page } from '@playwright/test'
import { getCircle, getPost } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { submissionList } from '../support/submissionList.ts'
import { SLEEP_POST_ID, SLEEP_POST_PATH } from './seedPosts.ts'

const getTextField = (page: Page) => getTopPage(page).getByRole('textbox')

const COMMENT = '说得真好，我也试试'
const REPLY = '谢谢你的鼓励'
const POST = '今天全家早睡'

export default submissionList([
  {
    title: 'a comment on a post',
    path: SLEEP_POST_PATH,
    async fillForm(page) {
      await tap(page, '说点什么吧~')
      await getTextField(page).fill(COMMENT)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'postComment',
    isRepeatable: true,
    countReceived: (db) => getPost(db, SLEEP_POST_ID).comments.length,
    draftText: COMMENT,
    reopenForm: (page) => tap(page, '说点什么吧~'),
  },
  {
    title: 'a reply to a comment',
    path(db) {
      const { postId, forumId, comments } = getPost(db, SLEEP_POST_ID)
      const query = `commentId=${comments[0].commentId}&forumId=${forumId}&postId=${postId}`
      return `/pages/cycle/commentDetail/CommentDetail?${query}`
    },
    async fillForm(page) {
      await tap(page, '回复TA')
      await getTextField(page).fill(REPLY)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'replyComment',
    countReceived: (db) => getPost(db, SLEEP_POST_ID).comments[0].replies.length,
    draftText: REPLY,
    reopenForm: (page) => tap(page, '回复TA'),
  },
  {
    title: 'a post with a picture',
    path: '/pages/cycle/issueTrends/IssueTrends',
    async fillForm(page) {
      await tap(page, '选择要发布的版块')
      await getTopPage(page).getByText('睡眠小屋').click()
      await getTextField(page).fill(POST)
      await addPhotos(page, 1)
    },
    submit: (page) => tap(page, '发布'),
    endpoint: 'saveLearningCircle',
    countReceived: (db) => getCircle(db).posts.filter(({ content }) => content === POST).length,
    draftText: POST,
  },
])
