/*
 * Supplies sample messages as compact records, each tied to its subject by a word and an id
 * instead of a copy of the lesson's title or cover. The word has to be a key of `SUBJECTS`, whose
 * entry knows how to find the piece and which number a post stores for it. `aboutLesson` can turn
 * that pair into the description that a post carries. Only the type of `SUBJECTS` is imported, so
 * loading this data doesn't load the lesson tables. The records carry no ids, which makes their
 * order in the array matter.
 */
import type { SUBJECTS } from './about'

/** What members wrote under articles, audio, lectures, videos, gift courses and camp lessons. */
export interface MessageText {
  /**
   * The word selects an entry of `SUBJECTS` and the id is what its `find` receives. For example,
   * `['article', 4001]` leads to `resourceType` 2 and a search for article 4001. A misspelt word
   * fails to compile, because `satisfies` keeps the exact keys of `SUBJECTS`. A wrong id does
   * compile, and `aboutLesson` then returns `undefined`, so check that the piece exists before
   * adding a message.
   */
  under: [word: keyof typeof SUBJECTS, id: number]
  /**
   * The author as a number, unlike the column homework, which gives a display name. The same
   * author can appear more than once: 9 wrote under article 4001, course 2101 and team lesson
   * 7102. The type doesn't check that there is a member with this number.
   */
  by: number
  /** Hours before the world began. */
  ago: number
  /**
   * Just a total. It doesn't say who the likes came from, so it can't tell whether a particular
   * member has liked the message.
   */
  likes: number
  /**
   * Line breaks are written as `\n` inside the string. The first message has two of them and so
   * shows three paragraphs. These texts are written straight into the array, so the length and
   * word checks of `submitLesson` don't run on them.
   */
  text: string
  /**
   * Picture names in one string, separated by single spaces: `'cold-1 water-2 sleep-3'` stands for
   * three pictures. A name therefore can't contain a space. The column homework uses an array for
   * its `pictures`, so the two forms can't be swapped. Leave the field out if there are no photos.
   */
  photos?: string
  /**
   * Either 1 or absent: the type accepts neither 0 nor a boolean. Test it for truthiness, or
   * convert it where a real boolean is needed, since a message that isn't picked gives `undefined`
   * and not `false`.
   */
  picked?: 1
  /** What staff said to it. */
  remark?: string
  /** It stands in no feed of the circle. */
  unlisted?: true
}

/** They keep their ids, from this one on. */
export const FIRST_MESSAGE = 70_001

/**
 * Add new messages at the end. No record states its own id, and ids are meant to stay the same
 * from `FIRST_MESSAGE` on, so counting by position gives the first record 70_001 and the third
 * 70_003. Inserting or removing one in the middle would shift the ids of those after it. The order
 * is not by time, as the first three ages are 130, 260 and 110 hours, so a list that needs the
 * newest first has to sort by `ago`. The records under `team` and `teamVideo` are the ones marked
 * `unlisted`; keep that mark on similar additions if they should stay out of the feeds.
 */
export const messages: MessageText[] = [
  {
    under: ['article', 4001],
    by: 8,
    ago: 130,
    likes: 21,
    picked: 1,
    photos: 'cold-1 water-2 sleep-3',
    text: '上周糖糖半夜烧到三十九度，我手都在抖。想起这篇说的先看精神，就开了小灯看她：她要水喝，还问明天能不能不上幼儿园。\n我把时间、度数、喝了多少水都记在一张纸上，第二天带给医生。医生说，记得这么清楚，省了他好多问题。\n写给同样会慌的妈妈：先把纸和笔放进药箱里，到时候手上有事做，心里就没那么乱了。',
  },
  { under: ['article', 4001], by: 9, ago: 260, likes: 6, text: '转给孩子奶奶了。她看完说，那就不捂被子了。' },
  { under: ['article', 4012], by: 10, ago: 110, likes: 15, text: '今天中午给自己煮了一碗面，加了两个蛋。坐着吃的。' },
  { under: ['audio', 3028], by: 13, ago: 20, likes: 8, text: '石头点的歌有五分钟，我跳到第三分钟就去写作业了。' },
  {
    under: ['publicLecture', 5001],
    by: 5,
    ago: 300,
    likes: 12,
    text: '听完把晚饭后的动画片换成了下楼散步。头两天他一路噘着嘴，第三天发现花坛里住着一只刺猬，现在是他催我们出门。半年后复查，再来汇报。',
  },
  {
    under: ['video', 6002],
    by: 4,
    ago: 150,
    likes: 9,
    photos: 'vegetable-1',
    text: '今天数出来五种颜色，豆豆说盘子的蓝边也算。',
  },
  {
    under: ['course', 2101],
    by: 12,
    ago: 200,
    likes: 18,
    picked: 1,
    text: '四块基石，我们家缺的是运动。以前总觉得要办卡、要买装备才算开始，听完这节课，晚饭后三个人下楼走了二十分钟。儿子一路讲学校的事，比在饭桌上一个星期讲的都多。原来走路还有这个用处。',
    remark: '从二十分钟开始就很好。边走边聊，一下补上了两块基石。',
  },
  { under: ['course', 2101], by: 9, ago: 320, likes: 5, text: '缺睡眠，缺的是我的。今晚十一点前放下手机。' },
  {
    under: ['course', 2201],
    by: 11,
    ago: 170,
    likes: 14,
    text: '橙子听了三遍，现在一进门就冲去洗手，一边搓一边喊“捣蛋鬼快出来”。昨天爸爸只冲了一下就想走，被她拉回去重新洗，还检查了指甲缝。爸爸说，家里多了一位卫生委员。',
  },
  {
    under: ['zarvic', 7001],
    by: 1,
    ago: 220,
    likes: 16,
    text: '把三步画成三张小卡片贴在床头，晨晨做完一步翻一张。第五天，他翻完最后一张，自己说了晚安。',
  },
  {
    under: ['team', 7102],
    by: 11,
    ago: 90,
    likes: 9,
    picked: 1,
    unlisted: true,
    text: '周日下午和橙子一起包了三十个小馄饨，又蒸了一锅杂粮馒头，分成五袋冻起来。这个星期每天早上只用了十分钟，头一回没有在门口催她快点吃，我自己也坐下来喝完了一杯豆浆。',
    remark: '让孩子一起动手，她会更愿意吃。下周试着再添一样蔬菜。',
  },
  { under: ['team', 7102], by: 9, ago: 30, likes: 2, unlisted: true, text: '袋子上写好星期几，爸爸也能照着做早饭了。' },
  {
    under: ['teamVideo', 7151],
    by: 10,
    ago: 50,
    likes: 4,
    unlisted: true,
    text: '看完数了数，今晚的盘子里有四种颜色。',
  },
]
