import type { SeedHomework } from './seedHomework'

/**
 * Homework for lessons that belong to no column. `columnHomework.ts` contains the homework for the courses of columns.
 */
export const otherHomework: SeedHomework[] = [
  {
    postId: 70_001,
    lessonSource: 'article',
    lessonId: 4001, // 发烧了，先看精神再看度数
    author: '糖糖妈',
    hoursAgo: 130,
    likeCount: 21,
    isFeatured: true,
    pictures: ['cold-1', 'water-2', 'sleep-3'],
    text: `上周糖糖半夜烧到三十九度，我手都在抖。想起这篇说的先看精神，就开了小灯看她：她要水喝，还问明天能不能不上幼儿园。
我把时间、度数、喝了多少水都记在一张纸上，第二天带给医生。医生说，记得这么清楚，省了他好多问题。
写给同样会慌的妈妈：先把纸和笔放进药箱里，到时候手上有事做，心里就没那么乱了。`,
  },
  {
    postId: 70_002,
    lessonSource: 'article',
    lessonId: 4001,
    author: '大海爸爸',
    hoursAgo: 260,
    likeCount: 6,
    text: '转给孩子奶奶了。她看完说，那就不捂被子了。',
  },
  {
    postId: 70_003,
    lessonSource: 'article',
    lessonId: 4012, // 一个人的午饭，妈妈也要好好吃
    author: '安安',
    hoursAgo: 20,
    likeCount: 15,
    text: '今天中午给自己煮了一碗面，加了两个蛋。坐着吃的。',
  },
  {
    postId: 70_004,
    lessonSource: 'audio',
    lessonId: 3028, // 放一首歌，跳完再写作业
    author: '石头爸',
    hoursAgo: 20,
    likeCount: 8,
    text: '石头点的歌有五分钟，我跳到第三分钟就去写作业了。',
  },
  {
    postId: 70_005,
    lessonSource: 'publicLecture',
    lessonId: 5001, // 给孩子一双好眼睛
    author: '向日葵',
    hoursAgo: 300,
    likeCount: 12,
    text: '听完把晚饭后的动画片换成了下楼散步。头两天他一路噘着嘴，第三天发现花坛里住着一只刺猬，现在是他催我们出门。半年后复查，再来汇报。',
  },
  {
    postId: 70_006,
    lessonSource: 'video',
    lessonId: 6002, // 餐盘里的彩虹，今天你家有几种颜色
    author: '豆豆的外婆',
    hoursAgo: 150,
    likeCount: 9,
    pictures: ['vegetable-1'],
    text: '今天数出来五种颜色，豆豆说盘子的蓝边也算。',
  },
  {
    postId: 70_007,
    lessonSource: 'course',
    lessonId: 2101, // 健康的四块基石，你家缺哪一块
    author: '秋水',
    hoursAgo: 200,
    likeCount: 18,
    isFeatured: true,
    text: '四块基石，我们家缺的是运动。以前总觉得要办卡、要买装备才算开始，听完这节课，晚饭后三个人下楼走了二十分钟。儿子一路讲学校的事，比在饭桌上一个星期讲的都多。原来走路还有这个用处。',
    teacherComment: '从二十分钟开始就很好。边走边聊，一下补上了两块基石。',
  },
  {
    postId: 70_008,
    lessonSource: 'course',
    lessonId: 2101,
    author: '大海爸爸',
    hoursAgo: 320,
    likeCount: 5,
    text: '缺睡眠，缺的是我的。今晚十一点前放下手机。',
  },
  {
    postId: 70_009,
    lessonSource: 'course',
    lessonId: 2201, // 小芽和手心里的捣蛋鬼
    author: '橙子妈妈',
    hoursAgo: 170,
    likeCount: 14,
    text: '橙子听了三遍，现在一进门就冲去洗手，一边搓一边喊“捣蛋鬼快出来”。昨天爸爸只冲了一下就想走，被她拉回去重新洗，还检查了指甲缝。爸爸说，家里多了一位卫生委员。',
  },
  {
    postId: 70_010,
    lessonSource: 'zarvic',
    lessonId: 7001, // 三步做好睡前准备
    author: '晨晨爸爸',
    hoursAgo: 220,
    likeCount: 16,
    text: '把三步画成三张小卡片贴在床头，晨晨做完一步翻一张。第五天，他翻完最后一张，自己说了晚安。',
  },
  {
    postId: 70_011,
    lessonSource: 'team',
    lessonId: 7102, // 周日一小时，备好五天的早餐
    author: '橙子妈妈',
    hoursAgo: 90,
    likeCount: 9,
    isFeatured: true,
    text: '周日下午和橙子一起包了三十个小馄饨，又蒸了一锅杂粮馒头，分成五袋冻起来。这个星期每天早上只用了十分钟，头一回没有在门口催她快点吃，我自己也坐下来喝完了一杯豆浆。',
    teacherComment: '让孩子一起动手，她会更愿意吃。下周试着再添一样蔬菜。',
  },
  {
    postId: 70_012,
    lessonSource: 'team',
    lessonId: 7102,
    author: '大海爸爸',
    hoursAgo: 30,
    likeCount: 2,
    text: '袋子上写好星期几，爸爸也能照着做早饭了。',
  },
  {
    postId: 70_013,
    lessonSource: 'teamVideo',
    lessonId: 7151, // 跟苏禾摆一盘彩虹晚餐
    author: '安安',
    hoursAgo: 50,
    likeCount: 4,
    text: '看完数了数，今晚的盘子里有四种颜色。',
  },
]
