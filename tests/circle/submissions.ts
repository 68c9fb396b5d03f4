import { circle, getPost } from '../../server/database/circle/posts.ts'
import { submissionList } from '../support/submissionList.ts'
import { addPhotos } from '../support/album.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

const POST = 80002
const page = (name: string) => `/pages/cycle/${name}`
const textbox = (on: Parameters<typeof getTopPage>[0]) => getTopPage(on).getByRole('textbox')

export default submissionList([
  {
    title: 'a comment on a post',
    path: page(`trendDetail/TrendDetail?postId=${POST}`),
    async fillForm(on) {
      await tap(on, '说点什么吧~')
      await textbox(on).fill('说得真好，我也试试')
    },
    submit: (on) => tap(on, '发送'),
    endpoint: 'postComment',
    isRepeatable: true,
    countReceived: (db) => getPost(db, POST).comments.length,
    draftText: '说得真好，我也试试',
    reopenForm: (on) => tap(on, '说点什么吧~'),
  },
  {
    title: 'a reply to a comment',
    path: (db) => {
      const { forumId, comments } = getPost(db, POST)
      return page(`commentDetail/CommentDetail?commentId=${comments[0].commentId}&forumId=${forumId}&postId=${POST}`)
    },
    async fillForm(on) {
      await tap(on, '回复TA')
      await textbox(on).fill('谢谢你的鼓励')
    },
    submit: (on) => tap(on, '发送'),
    endpoint: 'replyComment',
    countReceived: (db) => getPost(db, POST).comments[0].replies.length,
    draftText: '谢谢你的鼓励',
    reopenForm: (on) => tap(on, '回复TA'),
  },
  {
    title: 'a post with a picture',
    path: page('issueTrends/IssueTrends'),
    async fillForm(on) {
      await tap(on, '选择要发布的版块')
      await getTopPage(on).getByText('睡眠小屋').click()
      await textbox(on).fill('今天全家早睡')
      await addPhotos(on, 1)
    },
    submit: (on) => tap(on, '发布'),
    endpoint: 'saveLearningCircle',
    countReceived: (db) => circle(db).posts.filter(({ content }) => content === '今天全家早睡').length,
    draftText: '今天全家早睡',
  },
])
