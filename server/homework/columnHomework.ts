/*
 * Holds ready-made sample homework as plain data, with no logic of its own. Entries are grouped by
 * ascending `courseId`, and inside a group the newest comes first: course 2001 runs from 7 to 505
 * hours ago. Ages are relative, so the samples don't grow old with the calendar; 505 hours is
 * about 21 days before whatever moment the reader of the array counts from. The import is for
 * types only and vanishes at runtime, so `seedHomework` can load this array without creating an
 * import cycle. A course title stands as a remark beside the first entry of its group, so it must
 * move along if that entry does.
 */
import type { SeedHomework } from './seedHomework'

/**
 * Replaces the general pair `lessonSource` and `lessonId` with a single `courseId`, because the
 * source is the same for the whole array. Code that needs a full `SeedHomework` has to put both
 * fields back: for post 90_001, `courseId` 2001 becomes the `lessonId`, and the source has to be
 * the one for courses. The compiler checks only that `courseId` is a number, not that such a
 * course exists. It doesn't notice a repeated `postId` either, so a new entry needs an unused
 * number; those below run from 90_001 to 90_049 without a gap. Optional fields such as `pictures`,
 * `comments` and `isFeatured` are left out when they don't apply.
 */
type SeedCourseHomework = Omit<SeedHomework, 'lessonSource' | 'lessonId'> & { courseId: number }

/** Homework for the courses of columns. */
export const columnHomework: SeedCourseHomework[] = [
  {
    postId: 90_001,
    courseId: 2001, // 睡前一小时，先让家慢下来
    author: '小鹿妈妈',
    hoursAgo: 7,
    likeCount: 36,
    pictures: ['sleep-2'],
    text: `第一天：八点半关了客厅大灯，小鹿问是不是停电了。
第四天：她自己去关的。`,
    comments: [
      ['橙子妈妈', '停电那句笑到我'],
      ['林老师', '从被安排到自己动手，这一步很了不起。'],
    ],
  },
  {
    postId: 90_002,
    courseId: 2001,
    author: '石头爸',
    hoursAgo: 19,
    likeCount: 52,
    isFeatured: true,
    text: `说实话，最难的是我自己。孩子的屏幕一收就收了，我的手机放在客厅充电，我去看了它三回。
石头说：“爸爸，它又不会跑。”
今晚我没有去看。九点二十，他睡着了，我坐在床边听了一会儿他的呼吸，很久没有这样了。`,
    comments: [
      ['糖糖妈', '“它又不会跑”，说的是我'],
      ['大海爸爸', '明天我也试试把手机留在客厅'],
      ['暖暖', '看到最后一句，眼睛有点热'],
    ],
  },
  {
    postId: 90_003,
    courseId: 2001,
    author: '糖糖妈',
    hoursAgo: 45,
    likeCount: 18,
    pictures: ['habit-2', 'sleep-3', 'reading-2'],
    text: '糖糖画的睡前四格图。第三格是刷牙，她说那个不是怪兽，是我。',
  },
  {
    postId: 90_004,
    courseId: 2001,
    author: '山间清风',
    hoursAgo: 96,
    likeCount: 9,
    text: '洗澡提前了二十分钟，别的没变。有用。',
  },
  {
    postId: 90_005,
    courseId: 2001,
    author: '安安',
    hoursAgo: 170,
    likeCount: 27,
    text: '失败记录。收了屏幕，她在床上唱了四十分钟的歌，还点评自己“这首不错”。明天继续。',
    comments: [
      ['小鹿妈妈', '唱歌好歹比看动画片安静'],
      ['秋水', '后来怎么样了'],
      ['安安', '今天唱了十五分钟，算进步吧'],
    ],
  },
  {
    postId: 90_006,
    courseId: 2001,
    author: '豆豆的外婆',
    hoursAgo: 310,
    likeCount: 31,
    text: '外婆不会用智能灯，就把台灯上盖了一块黄手帕，被女儿说不安全，又拿下来了。后来买了个小夜灯，十几块钱，豆豆天天抢着开。',
  },
  {
    postId: 90_007,
    courseId: 2001,
    author: '云朵姐姐',
    hoursAgo: 505,
    likeCount: 14,
    text: '帮妈妈带妹妹的第一周。讲完两本书她还要听，我说书也要睡觉了，把书合上放进被子里。她小声跟书说了晚安。',
    comments: [['向日葵', '书也要睡觉了，学到了']],
  },
  {
    postId: 90_008,
    courseId: 2002, // 几点睡比睡多久更重要吗
    author: '秋水',
    hoursAgo: 60,
    likeCount: 11,
    text: '按老师说的，先把起床固定在六点五十。头三天他像个小僵尸，第四天晚上八点五十自己说困。原来早上才是开关。',
  },
  {
    postId: 90_009,
    courseId: 2002,
    author: '晨晨爸爸',
    hoursAgo: 400,
    likeCount: 8,
    text: '周末让他多睡了一个小时，我也多睡了两个小时。这节课我只做到一半，先交上来。',
  },
  {
    postId: 90_010,
    courseId: 2003, // 半夜总醒，先别急着开灯
    author: '暖暖',
    hoursAgo: 33,
    likeCount: 44,
    isFeatured: true,
    text: `昨晚两点她哼哼，我站在门口数到了六十七。
以前我数不到三就冲进去了。
数到六十八的时候，她翻了个身，没声音了。我在黑漆漆的走廊里给自己比了个大拇指。`,
    comments: [
      ['小鹿妈妈', '给走廊里的你鼓掌'],
      ['林老师', '这六十八秒，你们两个都在学习。'],
      ['乐乐奶奶', '我们那会儿哪懂这些，真好'],
    ],
  },
  {
    postId: 90_011,
    courseId: 2004, // 怕黑的孩子需要什么
    author: '大海爸爸',
    hoursAgo: 120,
    likeCount: 23,
    pictures: ['sleep-4'],
    text: '大海的床底经过三方检查：他、我、一只毛绒企鹅。结论是有一只袜子。',
  },
  {
    postId: 90_012,
    courseId: 2005, // 午睡睡不着，要不要硬睡
    author: '乐乐奶奶',
    hoursAgo: 190,
    likeCount: 16,
    text: '乐乐中午不睡，奶奶以前总着急。现在改叫“歇一歇”，他躺着看图画书，我躺着，我先睡着了。',
  },
  {
    postId: 90_013,
    courseId: 2006, // 放假乱掉的作息，一周调回来
    author: '橙子妈妈',
    hoursAgo: 30,
    likeCount: 20,
    pictures: ['school-2', 'habit-1'],
    text: '七个太阳画满了，橙子选的庆祝早餐是楼下的豆腐脑。她说比蛋糕好，因为可以穿着拖鞋去。',
  },
  {
    postId: 90_014,
    courseId: 2011, // 十分钟做好一份早餐
    author: '向日葵',
    hoursAgo: 11,
    likeCount: 25,
    pictures: ['food-2', 'fruit-1', 'food-5'],
    text: '三天的早餐。第一天照着课上做，第二天鸡蛋煮过头了，第三天孩子自己剥的蛋，坑坑洼洼像月球。他吃得最香的就是那个月球。',
    comments: [
      ['豆豆的外婆', '自己剥的就是香'],
      ['山间清风', '月球蛋'],
    ],
  },
  {
    postId: 90_015,
    courseId: 2011,
    author: '晨晨爸爸',
    hoursAgo: 70,
    likeCount: 39,
    text: `前一晚煮好鸡蛋放冰箱，早上晨晨拿出来往自己脑门上磕。生的。
我放错盒子了。
今天的作业是洗头。`,
    comments: [
      ['大海爸爸', '哈哈哈哈哈哈'],
      ['石头爸', '建议在盒子上贴字'],
      ['晨晨爸爸', '已经贴了，贴了两层'],
      ['橙子妈妈', '全家都被你笑醒了'],
    ],
  },
  {
    postId: 90_016,
    courseId: 2011,
    author: '安安',
    hoursAgo: 260,
    likeCount: 12,
    text: '一个人带娃，早上常常是她吃、我站着收拾。今天坐下来陪她吃了五分钟。她把黄瓜片分给我一半。',
    comments: [['秋水', '抱抱，你也要吃饱']],
  },
  {
    postId: 90_017,
    courseId: 2012, // 不爱吃蔬菜，换个样子再试
    author: '小鹿妈妈',
    hoursAgo: 140,
    likeCount: 33,
    pictures: ['vegetable-2'],
    text: `第九次端上西兰花。她舔了一下，说：“像头发。”
没吃，但是舔了。记一笔。`,
    comments: [
      ['林老师', '舔了就是认识了。第十次见。'],
      ['小鹿妈妈', '第十次来报告：咬了一口，吐了，说下次再说'],
    ],
  },
  {
    postId: 90_018,
    courseId: 2012,
    author: '豆豆的外婆',
    hoursAgo: 440,
    likeCount: 28,
    text: '豆豆在阳台种的小葱长出来了，每天浇水，还给它们讲故事。昨天下面条，他剪了三根，剪之前说了声对不起。',
  },
  {
    postId: 90_019,
    courseId: 2013, // 零食可以吃，怎么吃有讲究
    author: '糖糖妈',
    hoursAgo: 230,
    likeCount: 17,
    text: '把零食分成三篮，糖糖坚持巧克力要放在“可以常吃”，理由是豆子做的。我们谈判了二十分钟，最后它住进了“偶尔”，她给它画了一扇门。',
  },
  {
    postId: 90_020,
    courseId: 2014, // 喝水这件小事
    author: '秋水',
    hoursAgo: 88,
    likeCount: 21,
    text: `问了才知道，他在学校不喝水，是因为厕所的门关不上。
跟老师说了，第二天就修好了。水壶今天是空着回来的。
我以前催了他一个学期。`,
    comments: [
      ['暖暖', '谢谢你写出来，我今晚也去问问'],
      ['林老师', '孩子的“不肯”，后面常常有一个“不方便”。'],
    ],
  },
  {
    postId: 90_021,
    courseId: 2015, // 吃饭像打仗？先分清是谁的事
    author: '乐乐奶奶',
    hoursAgo: 52,
    likeCount: 47,
    isFeatured: true,
    text: `我就是课里说的那个端着碗追的奶奶。
儿媳妇没批评我，说妈您负责夸他。我就坐着夸，夸他会用筷子，夸他嘴巴闭着嚼。夸了三天，他给我夹了一块豆腐，说奶奶你也吃，别光说话。
七十岁了，头一回坐着吃完一顿热饭。`,
    comments: [
      ['豆豆的外婆', '老姐妹，我也在学'],
      ['橙子妈妈', '您和儿媳妇都太好了'],
      ['糖糖妈', '想发给我婆婆看'],
      ['向日葵', '“别光说话”哈哈'],
    ],
  },
  {
    postId: 90_022,
    courseId: 2016, // 外卖、聚餐和老人家的“再吃一口”
    author: '山间清风',
    hoursAgo: 50,
    likeCount: 10,
    text: '周末去他爷爷家，提前吃了半根香蕉。到那儿照样吃了三块肉，开心就行。',
  },
  {
    postId: 90_023,
    courseId: 2021, // 孩子发脾气时，先做这三步
    author: '暖暖',
    hoursAgo: 15,
    likeCount: 41,
    text: `她因为饼干断了哭。换作以前我会说“断了也一样吃”。今天我说：“你想要一块完整的，它断了，好可惜。”
她抽抽搭搭地把两半拼在一起，说：“它受伤了。”然后吃了。`,
    comments: [
      ['云朵姐姐', '先抢救，再吃掉'],
      ['小鹿妈妈', '好可爱'],
    ],
  },
  {
    postId: 90_024,
    courseId: 2021,
    author: '大海爸爸',
    hoursAgo: 76,
    likeCount: 22,
    text: '蹲下来了，说出来了，陪着了。他还是哭了二十五分钟。我的腿麻了，站不起来，他停下来扶我。也算一种成功。',
    comments: [
      ['石头爸', '这个方法成本有点高'],
      ['林老师', '腿麻也陪着，孩子会记得的。'],
    ],
  },
  {
    postId: 90_025,
    courseId: 2021,
    author: '橙子妈妈',
    hoursAgo: 190,
    likeCount: 38,
    isFeatured: true,
    text: `在超市门口，橙子躺在地上要那个会发光的陀螺。旁边有人说“这孩子怎么惯成这样”。
我脸烫得厉害，脑子里只剩老师那句话：你的观众只有一个。
我坐在她旁边，真的坐在地上。我说，你特别想要，今天不买，你很失望。她哭，我拍她的背。后来她说冷，我们就站起来回家了。
路上她牵着我，一直牵到电梯里。`,
    comments: [
      ['暖暖', '你好勇敢'],
      ['安安', '我也被那样看过，抱抱'],
      ['林老师', '谢谢你把这一刻写得这么清楚，会帮到很多人。'],
      ['晨晨爸爸', '坐在地上那一下，真不容易'],
    ],
  },
  {
    postId: 90_026,
    courseId: 2021,
    author: '木木同学',
    hoursAgo: 330,
    likeCount: 29,
    text: '我是学生，听了这节课，觉得大人生气的时候也可以用。昨天我妈发火，我说：“你今天上班很累吧。”她愣了一下，问我是不是闯祸了。',
    comments: [
      ['云朵姐姐', '哈哈哈，妈妈的反应太真实'],
      ['林老师', '木木，你是个温柔的人。'],
    ],
  },
  {
    postId: 90_027,
    courseId: 2021,
    author: '向日葵',
    hoursAgo: 620,
    likeCount: 13,
    text: '没做到。吼了。睡前道了歉，他说没关系妈妈，你明天再练。',
  },
  {
    postId: 90_028,
    courseId: 2022, // “不要！”背后的小心思
    author: '糖糖妈',
    hoursAgo: 160,
    likeCount: 19,
    text: `“穿红袜子还是蓝袜子？”
“不穿。”
“先穿左脚还是右脚？”
“……左脚。”
赢了。`,
    comments: [
      ['小鹿妈妈', '这个我今晚就用'],
      ['大海爸爸', '高手过招'],
    ],
  },
  {
    postId: 90_029,
    courseId: 2023, // 放学后不想说话，怎么办
    author: '秋水',
    hoursAgo: 28,
    likeCount: 24,
    text: `今天没有问“怎么样”，递了一根玉米。他啃到一半说：“妈，我们班新来了一个同学，没人跟他玩，我就跟他玩了。”
差一点，这句话就被我问没了。`,
    comments: [
      ['林老师', '最后一句，很多家长会懂。'],
      ['山间清风', '好孩子'],
    ],
  },
  {
    postId: 90_030,
    courseId: 2024, // 老大说“你们只爱弟弟”，怎么接
    author: '云朵姐姐',
    hoursAgo: 240,
    likeCount: 34,
    text: '我就是家里那个姐姐。今年二十四了，听到“她要的不是解释，是你走过来”，在地铁上哭了一站路。晚上给妈妈打了电话，聊了会儿别的。',
    comments: [
      ['暖暖', '抱抱云朵'],
      ['糖糖妈', '我去抱一下我家老大'],
    ],
  },
  {
    postId: 90_031,
    courseId: 2025, // 输不起的孩子，在怕什么
    author: '石头爸',
    hoursAgo: 75,
    likeCount: 15,
    text: '连下五盘飞行棋，我赢了一盘，特意喊了声“哎呀不好意思”。石头说没关系爸爸，你也会有运气好的时候。',
  },
  {
    postId: 90_032,
    courseId: 2031, // 十分钟亲子运动，在家就能做
    author: '晨晨爸爸',
    hoursAgo: 24,
    likeCount: 30,
    pictures: ['sport-1', 'father-2'],
    text: '小熊爬，从沙发到餐桌，一共四米。我爬完躺了十分钟。晨晨骑在我背上问：“这只熊是不是没电了？”',
    comments: [
      ['大海爸爸', '老熊互相扶持'],
      ['乐乐奶奶', '小心腰啊'],
    ],
  },
  {
    postId: 90_033,
    courseId: 2031,
    author: '乐乐奶奶',
    hoursAgo: 130,
    likeCount: 26,
    text: '奶奶当大树，站着不动，乐乐绕着跑。跑了十几圈，他停下来说大树你要不要喝水。',
  },
  {
    postId: 90_034,
    courseId: 2031,
    author: '山间清风',
    hoursAgo: 480,
    likeCount: 7,
    text: '坚持第12天。楼下邻居没有来敲门。',
  },
  {
    postId: 90_035,
    courseId: 2032, // 书包背得对，肩膀不喊累
    author: '橙子妈妈',
    hoursAgo: 300,
    likeCount: 18,
    pictures: ['school-3'],
    text: '称了一下，四斤八两。倒出来：课本三本，石头六块，一只晒干的橘子，还有我找了两个星期的钥匙。',
    comments: [
      ['向日葵', '书包是孩子的博物馆'],
      ['秋水', '钥匙！'],
    ],
  },
  {
    postId: 90_036,
    courseId: 2033, // 想长高，先做好四件事
    author: '小鹿妈妈',
    hoursAgo: 430,
    likeCount: 14,
    pictures: ['growth-1'],
    text: '从今天开始量。小鹿踮了一下脚，我假装没看见，她自己又站平了。',
  },
  {
    postId: 90_037,
    courseId: 2035, // 不爱运动的孩子，从玩开始
    author: '安安',
    hoursAgo: 100,
    likeCount: 21,
    text: '说好玩五分钟，玩了五十分钟。回家路上她说：“妈妈，你今天没有看表。”',
  },
  {
    postId: 90_038,
    courseId: 2041, // 家里的小药箱，放这些就够了
    author: '大海爸爸',
    hoursAgo: 40,
    likeCount: 16,
    pictures: ['cold-1'],
    text: '整理药箱，清出过期药十一样，最老的比孩子大两岁。',
    comments: [
      ['石头爸', '文物'],
      ['豆豆的外婆', '记得送到药店的回收箱'],
    ],
  },
  {
    postId: 90_039,
    courseId: 2041,
    author: '豆豆的外婆',
    hoursAgo: 365,
    likeCount: 19,
    text: '按课上说的，把体重、过敏和医院电话写了一张纸贴在箱盖里。字写得大大的，外婆不戴老花镜也看得清。',
  },
  {
    postId: 90_040,
    courseId: 2042, // 咳嗽拖了两周，要不要紧
    author: '木木同学',
    hoursAgo: 620,
    likeCount: 5,
    text: '帮我妈记了三天弟弟咳嗽的时间，做成了表格。医生看了，问是谁做的，说做得好。',
  },
  {
    postId: 90_041,
    courseId: 2051, // 第一份视力档案，三岁就可以建
    author: '石头爸',
    hoursAgo: 100,
    likeCount: 20,
    text: '带石头去查视力，护士问这个口朝哪边，他说：“朝我妈妈那边。”一屋子的人都回头看他妈妈。',
    comments: [
      ['小鹿妈妈', '这个答案没有错'],
      ['林老师', '先在家玩几次，下次就准了。'],
    ],
  },
  {
    postId: 90_042,
    courseId: 2052, // 每天两小时户外，忙碌家庭怎么凑
    author: '向日葵',
    hoursAgo: 65,
    likeCount: 12,
    pictures: ['nature-3', 'eyes-2'],
    text: '把点心带到楼下吃，看了二十分钟蚂蚁搬饼干渣。他说它们也有队长。',
  },
  {
    postId: 90_043,
    courseId: 2053, // 书桌、台灯和坐姿，一次摆对
    author: '晨晨爸爸',
    hoursAgo: 285,
    likeCount: 17,
    pictures: ['study-1', 'study-5'],
    text: '书桌前后对比。第一张找不到桌子，第二张找到了，还找到两块橡皮和去年的春游回执。',
  },
  {
    postId: 90_044,
    courseId: 2061, // 作业拖到十点，先把它切小
    author: '秋水',
    hoursAgo: 22,
    likeCount: 49,
    isFeatured: true,
    pictures: ['study-2'],
    text: `撕纸条的办法，我们用了三个星期，老实说一说。
第一周：新鲜，八点半写完，我以为从此太平了。
第二周：他把纸条撕得很碎，扫地扫了十分钟。
第三周：有一天忘了写纸条，他自己去找了一张，写的第一条是“上厕所”。
没有变成另一个孩子，还是会磨蹭。只是我们两个，不用每天晚上吵一架了。`,
    comments: [
      ['橙子妈妈', '“没有变成另一个孩子”，看得很踏实'],
      ['云朵姐姐', '第一条“上厕所”好认真'],
      ['林老师', '写得真好。不吵架的晚上，就是最大的进步。'],
    ],
  },
  {
    postId: 90_045,
    courseId: 2061,
    author: '糖糖妈',
    hoursAgo: 240,
    likeCount: 11,
    text: '才上大班，先拿收玩具练手。三张纸条，撕得很开心，玩具收了一半。',
  },
  {
    postId: 90_046,
    courseId: 2062, // 不用催的阅读角，是这样布置的
    author: '暖暖',
    hoursAgo: 150,
    likeCount: 23,
    pictures: ['reading-1', 'reading-4'],
    text: '阅读角弄好了，第一个去躺着的是猫，第二个是爸爸。孩子站在旁边说：“那我坐哪儿？”',
    comments: [
      ['山间清风', '猫很懂'],
      ['小鹿妈妈', '说明布置得舒服'],
    ],
  },
  {
    postId: 90_047,
    courseId: 2063, // 昨晚会背，早上就忘，是不是不用心
    author: '云朵姐姐',
    hoursAgo: 420,
    likeCount: 15,
    text: '让表弟当老师给我讲乘法，我故意算错，他急得站起来，说你先别慌，我再讲一遍。这口气，跟他们老师一模一样吧。',
  },
  {
    postId: 90_048,
    courseId: 2064, // 考砸了的那天晚上，第一句话说什么
    author: '山间清风',
    hoursAgo: 82,
    likeCount: 43,
    text: `六十一分。我盛了碗汤，什么也没说。
他喝完，说：“其实我会的。”
我说嗯。
他说：“那明天我们看看红色的。”`,
    comments: [
      ['石头爸', '这碗汤，了不起'],
      ['秋水', '看了三遍'],
      ['林老师', '“我们”这两个字，是他把您当队友了。'],
    ],
  },
  {
    postId: 90_049,
    courseId: 2065, // 手机给不给孩子用，家里先谈好这几条
    author: '大海爸爸',
    hoursAgo: 180,
    likeCount: 25,
    text: '家庭约定签了。第一个违规的是我，罚洗一周的碗。大海在旁边监督，说泡沫要冲干净。',
  },
]
