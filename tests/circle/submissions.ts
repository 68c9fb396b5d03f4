import { circle, getPost } from '../../server/database/circle/posts.ts'
import { submissionList } from '../support/submissionList.ts'
import { addPhotos } from '../support/album.ts'
import { onTop, tap } from '../support/onScreen.ts'

const POST = 80002
const page = (name: string) => `/pages/cycle/${name}`
const textbox = (on: Parameters<typeof onTop>[0]) => onTop(on).getByRole('textbox')

export default submissionList([
  {
    what: 'a comment on a post',
    address: page(`trendDetail/TrendDetail?postId=${POST}`),
    async fill(on) {
      await tap(on, '说点什么吧~')
      await textbox(on).fill('说得真好，我也试试')
    },
    send: (on) => tap(on, '发送'),
    call: 'postComment',
    several: true,
    count: (db) => getPost(db, POST).comments.length,
    typed: '说得真好，我也试试',
    open: (on) => tap(on, '说点什么吧~'),
  },
  {
    what: 'a reply to a comment',
    address: (db) => {
      const { forumId, comments } = getPost(db, POST)
      return page(`commentDetail/CommentDetail?commentId=${comments[0].commentId}&forumId=${forumId}&postId=${POST}`)
    },
    async fill(on) {
      await tap(on, '回复TA')
      await textbox(on).fill('谢谢你的鼓励')
    },
    send: (on) => tap(on, '发送'),
    call: 'replyComment',
    count: (db) => getPost(db, POST).comments[0].replies.length,
    typed: '谢谢你的鼓励',
    open: (on) => tap(on, '回复TA'),
  },
  {
    what: 'a post with a picture',
    address: page('issueTrends/IssueTrends'),
    async fill(on) {
      await tap(on, '选择要发布的版块')
      await onTop(on).getByText('睡眠小屋').click()
      await textbox(on).fill('今天全家早睡')
      await addPhotos(on, 1)
    },
    send: (on) => tap(on, '发布'),
    call: 'saveLearningCircle',
    count: (db) => circle(db).posts.filter(({ content }) => content === '今天全家早睡').length,
    typed: '今天全家早睡',
  },
])
