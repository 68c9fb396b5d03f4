/**
 * The seed data of the comments on short videos. They are stored as posts of the learning circle.
 *
 * Tests refer to some comments by their ids, which follow from the order. So add new ones at the end of `seedComments`.
 */

import type { SeedPost } from '../circle/seedPosts'
import { WRITERS } from '../circle/writers'

type SeedVideoComment = Omit<SeedPost, 'forumId' | 'topic'> & {
  videoId: number
  /** Whether other users also see the comment in the learning circle. */
  appearsInCircle?: true
}

const BEDTIME_VIDEO_ID = 7001
const BREAKFAST_VIDEO_ID = 7002
const HUG_VIDEO_ID = 7003
const EXERCISE_VIDEO_ID = 7005

/** A highlight of a past class. */
const HIGHLIGHT_ID = 7501

/** Comments with likes and replies of their own. The others are generated from `SHORT_TEXTS`. */
const INDIVIDUAL_COMMENTS: SeedVideoComment[] = [
  {
    videoId: BEDTIME_VIDEO_ID,
    author: '糖糖妈',
    minutesAgo: 2900,
    likeCount: 326,
    isFeatured: true,
    text: '我们家坚持了二十一天：洗澡、讲一本书、抱着小熊说晚安。前三天她还讨价还价，要再讲一本，我们就笑着说“明天还有”。第二周开始，洗完澡她自己就去书架前面等着了。最大的变化其实是我，以前一到九点就上火，现在反而盼着这半个小时。',
    comments: [
      ['橙子妈妈', '请问孩子多大呀？'],
      ['糖糖妈', '四岁半，中班。'],
      ['林老师', '“明天还有”这句话说得真好，温和又坚定。'],
      ['小鹿妈妈', '今晚就学你，先从固定一本书开始。'],
    ],
  },
  {
    videoId: BEDTIME_VIDEO_ID,
    author: '晨晨爸爸',
    minutesAgo: 1500,
    likeCount: 148,
    text: '说个反面教材：我下班晚，一进门就把孩子举高高，结果他兴奋到十一点。\n后来改成我负责关灯和最后一句晚安，声音放低，动作放慢，入睡时间提前了四十分钟。爸爸们，想陪玩的话，请留到早上。',
    comments: [
      ['大海爸爸', '被说中了，今晚改。'],
      ['石头爸', '早上陪玩这个主意好。'],
    ],
  },
  {
    videoId: BEDTIME_VIDEO_ID,
    author: '小鹿妈妈',
    minutesAgo: 700,
    likeCount: 57,
    text: '小鹿把三件事画成了三张卡片贴在门上，做完一件翻一张。昨天我忘了讲故事就要关灯，她很严肃地指着卡片说：妈妈，你漏了一步。原来孩子要的不是多晚睡，而是知道接下来会发生什么。',
    comments: [['暖暖', '卡片这个办法太可爱了']],
  },
  {
    videoId: HUG_VIDEO_ID,
    author: '向日葵',
    minutesAgo: 400,
    likeCount: 89,
    isFeatured: true,
    text: '昨天在超市试了一次。他躺在地上哭，我蹲下来抱着他，什么也没说，心里数到六十。数到四十多的时候他自己停了，说“我只是想摸一下那个恐龙”。以前我从来没等到过这一句。',
  },
  {
    videoId: BREAKFAST_VIDEO_ID,
    author: '豆豆的外婆',
    minutesAgo: 950,
    likeCount: 12,
    text: '鸡蛋前一晚就洗好放着，早上能再省两分钟。',
  },
  {
    videoId: HIGHLIGHT_ID,
    author: '山间清风',
    minutesAgo: 9000,
    likeCount: 31,
    text: '十五天过得真快。谢谢教练每天半夜还在回作业，也谢谢同组的几位妈妈，我们说好了继续互相打卡。',
    comments: [['林老师', '看到你们的变化，一切都值得。']],
  },
]

/** Each line is one comment on the bedtime video. The app loads 30 at a time, so there is a second page. */
const SHORT_TEXTS = `第三天了，比想象中顺利。
我家的顺序是刷牙、喝水、讲故事。
小熊已经被抱秃了，还是不肯换。
灯光调暗真的有用。
转给孩子爸爸看了。
老人带娃也照这个来，全家统一最重要。
出门旅行也带着那本书，在酒店照样睡。
两个孩子怎么安排？求经验。
我们把手机放在客厅充电，大人也睡得早了。
讲着讲着，我先睡着了。
周末一乱，周一又得重来。
原来不是不困，是没慢下来。
洗澡水别太热，不然越洗越精神。
我家多一步：跟窗外的月亮说晚安。
坚持一个月，早上不用叫了。
孩子问，小熊晚上也做梦吗。
收藏了，今晚试试。
上小学以后还管用吗？
管用的，我家二年级还在做。
最难的是大人自己先放下手机。
午睡太久的那天就不灵。
音乐好听，孩子要求再放一遍。
让他自己选睡衣，配合多了。
以前总催“快点”，现在只问“下一步是什么”。
外婆也学会了。
故事选短一点的，别问我怎么知道。
半夜醒的次数也少了。
我们用沙漏计时，漏完就关灯。
简单，但是真的要每天做。
来还愿：九点前睡着了！
谢谢老师，家里的晚上安静多了。`

/** All writers except the first, who is the user `main`, and the last two, one of whom isn't allowed to write. */
const SHORT_TEXT_WRITERS = WRITERS.slice(1, -2)

export const seedComments: SeedVideoComment[] = [
  ...INDIVIDUAL_COMMENTS,
  ...SHORT_TEXTS.split('\n').map((text, index) => ({
    videoId: BEDTIME_VIDEO_ID,
    text,
    author: SHORT_TEXT_WRITERS[index % SHORT_TEXT_WRITERS.length],
    minutesAgo: 30 + index * 190, // Spread over the last four days.
    likeCount: (index * 7) % 23, // Varies without an obvious pattern.
  })),
  {
    videoId: EXERCISE_VIDEO_ID,
    appearsInCircle: true,
    author: '小鹿妈妈',
    minutesAgo: 5400,
    likeCount: 9,
    isFeatured: true,
    text: '看完就把沙发垫搬下来了，小鹿和爸爸玩了整整四十分钟。',
    comments: [['大海爸爸', '沙发垫是最好的玩具']],
  },
]
