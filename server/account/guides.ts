interface Guide {
  title: string
  /** The name of a recording. The mock server has no videos about the app, so the guides use recordings of lessons. */
  video: string
  /** The name of the picture that is shown before the video plays. */
  cover: string
  /** In the editors' notation, which `toHtml` describes. */
  text: string
}

/**
 * Guides to the app and to its official account in WeChat. The keys are the values of `useGuideType` in the app's
 * requests.
 */
export const GUIDES: Record<string, Guide> = {
  search: {
    title: '如何查找公众号',
    video: 'stretch',
    cover: 'phone-1',
    text: `
1. 打开微信，点击右上角的放大镜。
2. 选择**公众号**，输入“Velmora”。
3. 认准带叶子标志的账号，点击进入。`,
  },
  account: {
    title: '账号登录、绑定和权限问题',
    video: 'rest-your-eyes',
    cover: 'family-2',
    text: `
## 登录
可以用手机号或微信登录。绑定手机号后，两种方式进入的是同一个账号。
## 更换手机号
在**我的 - 设置 - 我的账号**里更换，学习记录不受影响。
## 权限
是否让推荐人看到电话和自检表，由你在设置里决定。`,
  },
  learn: {
    title: '课程、写作业和查看作业问题',
    video: 'rainbow-plate',
    cover: 'study-3',
    text: `
- 在首页选一门课，点击播放就能开始学习。
- 课程页底部可以写作业，没写完的会存为草稿。
- 写过的作业都在**我的 - 作业**里。`,
  },
  self_check_table: {
    title: '自检表自检、诊断、查看和邀请',
    video: 'stretch',
    cover: 'habit-4',
    text: `
1. 在**我的**页面选择一张自检表。
2. 按最近一个月的真实情况勾选，提交后查看调理方向。
3. 把自检表分享给家人，邀请他们一起做。
自检结果只供参考，不能代替医生的诊断。`,
  },
  share_reward: {
    title: '分享奖励问题',
    video: 'rainbow-plate',
    cover: 'talk-5',
    text: `
好友通过你分享的链接购买课程后，你会得到奖励。
在**我的 - 健康豆**里可以查看每一笔的来源。`,
  },
  not_display: {
    title: '微信版本不显示',
    video: 'rest-your-eyes',
    cover: 'phone-6',
    text: `
页面空白或菜单不显示时，请依次试试：
1. 把微信升级到最新版本。
2. 在微信的设置里清理缓存。
3. 退出公众号后重新进入。`,
  },
  attention: {
    title: '如何关注公众号',
    video: 'stretch',
    cover: 'reading-7',
    text: `
进入公众号主页，点击**关注**。
再把它设为星标，新课上线时就不会错过。`,
  },
}
