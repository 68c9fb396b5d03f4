/** The subject of a picture, such as sleep or food. */
export interface Topic {
  /**
   * Emoji for the middle of the picture. Pictures with different numbers, such as `sleep-1.png` and `sleep-2.png`, show
   * different ones. In the names of emoji, `-light` is the color of the skin.
   */
  mainEmoji: string[]
  /** Small emoji around the main one. If one of them is already in the middle, it is left out. */
  smallEmoji: [string, string, string]
  /** Two hues for the background, in degrees of the color wheel. */
  hues: [number, number]
  /** The text on banners and tall covers. */
  slogan: string
  hasDarkBackground?: boolean
}

export const topics = {
  sleep: {
    mainEmoji: ['person-in-bed-light', 'crescent-moon', 'teddy-bear'],
    smallEmoji: ['star', 'zzz', 'cloud'],
    hues: [238, 268],
    slogan: '今晚，睡个好觉',
    hasDarkBackground: true,
  },
  food: {
    mainEmoji: ['bento-box', 'pot-of-food', 'green-salad'],
    smallEmoji: ['tomato', 'broccoli', 'egg'],
    hues: [28, 48],
    slogan: '一日三餐，吃出健康',
  },
  baby: {
    mainEmoji: ['baby-light', 'baby-bottle', 'teddy-bear'],
    smallEmoji: ['baby-bottle', 'balloon', 'pink-heart'],
    hues: [340, 22],
    slogan: '陪宝宝慢慢长大',
  },
  reading: {
    mainEmoji: ['open-book', 'books', 'owl'],
    smallEmoji: ['pencil', 'bookmark', 'sparkles'],
    hues: [202, 172],
    slogan: '每天二十分钟，一起读书',
  },
  sport: {
    mainEmoji: ['woman-running-light', 'bicycle', 'soccer-ball'],
    smallEmoji: ['basketball', 'badminton', 'running-shoe'],
    hues: [150, 188],
    slogan: '动起来，更有精神',
  },
  study: {
    mainEmoji: ['student-light', 'memo', 'books'],
    smallEmoji: ['pencil', 'light-bulb', 'straight-ruler'],
    hues: [212, 190],
    slogan: '会学习，更爱学习',
  },
  emotion: {
    mainEmoji: ['smiling-face-with-hearts', 'hugging-face', 'rainbow'],
    smallEmoji: ['red-heart', 'sun', 'cloud'],
    hues: [330, 286],
    slogan: '先接住情绪，再讲道理',
  },
  eyes: {
    mainEmoji: ['glasses', 'girl-light', 'eyes'],
    smallEmoji: ['carrot', 'deciduous-tree', 'sun'],
    hues: [180, 146],
    slogan: '多到户外，护好双眼',
  },
  teeth: {
    mainEmoji: ['tooth', 'toothbrush', 'beaming-face-with-smiling-eyes'],
    smallEmoji: ['toothbrush', 'bubbles', 'sparkles'],
    hues: [196, 216],
    slogan: '早晚刷牙，笑得更亮',
  },
  skin: {
    mainEmoji: ['lotion-bottle', 'soap', 'woman-light'],
    smallEmoji: ['droplet', 'cherry-blossom', 'bubbles'],
    hues: [350, 318],
    slogan: '温和清洁，好好保湿',
  },
  /** The illness. */
  cold: {
    mainEmoji: ['face-with-thermometer', 'thermometer', 'teapot'],
    smallEmoji: ['thermometer', 'lemon', 'honey-pot'],
    hues: [208, 234],
    slogan: '感冒发烧，从容应对',
  },
  vaccine: {
    mainEmoji: ['shield', 'syringe', 'woman-health-worker-light'],
    smallEmoji: ['syringe', 'adhesive-bandage', 'green-heart'],
    hues: [168, 200],
    slogan: '按时接种，多一层保护',
  },
  family: {
    mainEmoji: ['house-with-garden', 'couch-and-lamp', 'red-heart'],
    smallEmoji: ['red-heart', 'deciduous-tree', 'sun'],
    hues: [196, 36],
    slogan: '健康生活，从家开始',
  },
  father: {
    mainEmoji: ['man-light', 'man-feeding-baby-light', 'kite'],
    smallEmoji: ['kite', 'toolbox', 'blue-heart'],
    hues: [210, 182],
    slogan: '爸爸在，孩子更勇敢',
  },
  mother: {
    mainEmoji: ['woman-light', 'woman-feeding-baby-light', 'bouquet'],
    smallEmoji: ['tulip', 'pink-heart', 'yellow-heart'],
    hues: [344, 30],
    slogan: '照顾孩子，也照顾自己',
  },
  school: {
    mainEmoji: ['backpack', 'school', 'teacher-light'],
    smallEmoji: ['pencil', 'alarm-clock', 'red-apple'],
    hues: [42, 16],
    slogan: '轻松开学，天天向上',
  },
  phone: {
    mainEmoji: ['mobile-phone', 'laptop', 'video-game'],
    smallEmoji: ['timer-clock', 'soccer-ball', 'open-book'],
    hues: [226, 200],
    slogan: '放下手机，多些陪伴',
  },
  talk: {
    mainEmoji: ['hugging-face', 'parrot', 'telephone'],
    smallEmoji: ['ear', 'speech-balloon', 'yellow-heart'],
    hues: [186, 212],
    slogan: '好好说话，好好倾听',
  },
  nature: {
    mainEmoji: ['national-park', 'deciduous-tree', 'butterfly'],
    smallEmoji: ['sunflower', 'butterfly', 'leaf-fluttering-in-wind'],
    hues: [110, 160],
    slogan: '周末去看看大自然',
  },
  music: {
    mainEmoji: ['musical-keyboard', 'guitar', 'headphone'],
    smallEmoji: ['musical-notes', 'musical-note', 'sparkles'],
    hues: [276, 316],
    slogan: '让音乐陪着长大',
  },
  growth: {
    mainEmoji: ['seedling', 'giraffe', 'straight-ruler'],
    smallEmoji: ['glass-of-milk', 'sun', 'droplet'],
    hues: [96, 54],
    slogan: '每一厘米，都算数',
  },
  posture: {
    mainEmoji: ['woman-in-lotus-position-light', 'chair', 'man-standing-light'],
    smallEmoji: ['straight-ruler', 'lotus', 'green-heart'],
    hues: [164, 128],
    slogan: '坐直一点，舒服一点',
  },
  water: {
    mainEmoji: ['droplet', 'cup-with-straw', 'fountain'],
    smallEmoji: ['droplet', 'lemon', 'ice'],
    hues: [192, 216],
    slogan: '渴之前，先喝水',
  },
  fruit: {
    mainEmoji: ['red-apple', 'strawberry', 'watermelon'],
    smallEmoji: ['tangerine', 'grapes', 'cherries'],
    hues: [8, 44],
    slogan: '每天水果，颜色多一点',
  },
  vegetable: {
    mainEmoji: ['broccoli', 'carrot', 'leafy-green'],
    smallEmoji: ['tomato', 'carrot', 'ear-of-corn'],
    hues: [86, 130],
    slogan: '让孩子爱上蔬菜',
  },
  milk: {
    mainEmoji: ['glass-of-milk', 'cow-face', 'cheese-wedge'],
    smallEmoji: ['cheese-wedge', 'cookie', 'bone'],
    hues: [204, 48],
    slogan: '每天一杯奶，骨骼更强',
  },
  summer: {
    mainEmoji: ['watermelon', 'umbrella-on-ground', 'sun-with-face'],
    smallEmoji: ['shaved-ice', 'sun', 'water-wave'],
    hues: [186, 50],
    slogan: '清爽过夏天',
  },
  winter: {
    mainEmoji: ['snowman', 'steaming-bowl', 'gloves'],
    smallEmoji: ['snowflake', 'scarf', 'hot-beverage'],
    hues: [204, 228],
    slogan: '暖暖和和过冬天',
  },
  habit: {
    mainEmoji: ['spiral-calendar', 'alarm-clock', 'bullseye'],
    smallEmoji: ['star', 'toothbrush', 'check-mark-button'],
    hues: [172, 204],
    slogan: '小习惯，大改变',
  },
  camp: {
    mainEmoji: ['camping', 'teacher-light', 'tent'],
    smallEmoji: ['evergreen-tree', 'ticket', 'sparkles'],
    hues: [168, 200],
    slogan: '线下实训营，把方法练到会',
  },
  hotel: {
    mainEmoji: ['hotel', 'bed', 'house-with-garden'],
    smallEmoji: ['steaming-bowl', 'deciduous-tree', 'sparkles'],
    hues: [36, 170],
    slogan: '住得安心，学得专心',
  },
  film: {
    mainEmoji: ['clapper-board', 'movie-camera', 'robot'],
    smallEmoji: ['mobile-phone', 'light-bulb', 'sparkles'],
    hues: [256, 206],
    slogan: '用AI，拍出好故事',
  },
  checkup: {
    mainEmoji: ['stethoscope', 'clipboard'],
    smallEmoji: ['red-heart', 'green-apple', 'sparkles'],
    hues: [186, 204],
    slogan: '听听身体想说什么',
  },
  memory: {
    mainEmoji: ['brain', 'puzzle-piece', 'light-bulb'],
    smallEmoji: ['light-bulb', 'fish', 'sparkles'],
    hues: [300, 260],
    slogan: '记得牢，有方法',
  },
} satisfies Record<string, Topic>

type TopicName = keyof typeof topics

/** Other words that stand for a topic in the names of the pictures that the app and the seed data use. */
const TOPIC_BY_SYNONYM: Record<string, TopicName> = {
  diet: 'food',
  meal: 'food',
  cook: 'food',
  book: 'reading',
  read: 'reading',
  run: 'sport',
  exercise: 'sport',
  learn: 'study',
  exam: 'study',
  mood: 'emotion',
  love: 'emotion',
  eye: 'eyes',
  vision: 'eyes',
  tooth: 'teeth',
  fever: 'cold',
  child: 'baby',
  parent: 'family',
  home: 'family',
  dad: 'father',
  mom: 'mother',
  class: 'school',
  teacher: 'school',
  screen: 'phone',
  chat: 'talk',
  tree: 'nature',
  height: 'growth',
}

/** Returns the topic of the first word that has one, or else the topic `family`. */
export function getTopic(words: string[]): Topic {
  for (const word of words) {
    if (Object.hasOwn(topics, word)) return topics[word as TopicName]
    if (Object.hasOwn(TOPIC_BY_SYNONYM, word)) return topics[TOPIC_BY_SYNONYM[word]]
  }
  return topics.family
}
