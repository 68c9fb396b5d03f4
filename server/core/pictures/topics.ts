/** The subject of a picture, such as sleep or food. */
export interface Topic {
  /** Emoji for the middle of the picture. Each variant of a picture shows one of them. */
  main: string[]
  /** Up to three small emoji around it. */
  around: string[]
  /** Two hues for the background, in degrees of the color wheel. */
  hues: [number, number]
  /** The text on banners and portraits. */
  slogan: string
  /** The background is dark. */
  isNight?: boolean
}

export const topics: Record<string, Topic> = {
  sleep: {
    main: ['person-in-bed-light', 'crescent-moon', 'teddy-bear'],
    around: ['star', 'zzz', 'cloud'],
    hues: [238, 268],
    slogan: '今晚，睡个好觉',
    isNight: true,
  },
  food: {
    main: ['bento-box', 'pot-of-food', 'green-salad'],
    around: ['tomato', 'broccoli', 'egg'],
    hues: [28, 48],
    slogan: '一日三餐，吃出健康',
  },
  baby: {
    main: ['baby-light', 'baby-bottle', 'teddy-bear'],
    around: ['baby-bottle', 'balloon', 'pink-heart'],
    hues: [340, 22],
    slogan: '陪宝宝慢慢长大',
  },
  reading: {
    main: ['open-book', 'books', 'owl'],
    around: ['pencil', 'bookmark', 'sparkles'],
    hues: [202, 172],
    slogan: '每天二十分钟，一起读书',
  },
  sport: {
    main: ['woman-running-light', 'bicycle', 'soccer-ball'],
    around: ['basketball', 'badminton', 'running-shoe'],
    hues: [150, 188],
    slogan: '动起来，更有精神',
  },
  study: {
    main: ['student-light', 'memo', 'books'],
    around: ['pencil', 'light-bulb', 'straight-ruler'],
    hues: [212, 190],
    slogan: '会学习，更爱学习',
  },
  emotion: {
    main: ['smiling-face-with-hearts', 'hugging-face', 'rainbow'],
    around: ['red-heart', 'sun', 'cloud'],
    hues: [330, 286],
    slogan: '先接住情绪，再讲道理',
  },
  eyes: {
    main: ['glasses', 'girl-light', 'eyes'],
    around: ['carrot', 'deciduous-tree', 'sun'],
    hues: [180, 146],
    slogan: '多到户外，护好双眼',
  },
  teeth: {
    main: ['tooth', 'toothbrush', 'beaming-face-with-smiling-eyes'],
    around: ['toothbrush', 'bubbles', 'sparkles'],
    hues: [196, 216],
    slogan: '早晚刷牙，笑得更亮',
  },
  skin: {
    main: ['lotion-bottle', 'soap', 'woman-light'],
    around: ['droplet', 'cherry-blossom', 'bubbles'],
    hues: [350, 318],
    slogan: '温和清洁，好好保湿',
  },
  cold: {
    main: ['face-with-thermometer', 'thermometer', 'teapot'],
    around: ['thermometer', 'lemon', 'honey-pot'],
    hues: [208, 234],
    slogan: '感冒发烧，从容应对',
  },
  vaccine: {
    main: ['shield', 'syringe', 'woman-health-worker-light'],
    around: ['syringe', 'adhesive-bandage', 'green-heart'],
    hues: [168, 200],
    slogan: '按时接种，多一层保护',
  },
  family: {
    main: ['house-with-garden', 'couch-and-lamp', 'red-heart'],
    around: ['red-heart', 'deciduous-tree', 'sun'],
    hues: [196, 36],
    slogan: '健康生活，从家开始',
  },
  father: {
    main: ['man-light', 'man-feeding-baby-light', 'kite'],
    around: ['kite', 'toolbox', 'blue-heart'],
    hues: [210, 182],
    slogan: '爸爸在，孩子更勇敢',
  },
  mother: {
    main: ['woman-light', 'woman-feeding-baby-light', 'bouquet'],
    around: ['tulip', 'pink-heart', 'yellow-heart'],
    hues: [344, 30],
    slogan: '照顾孩子，也照顾自己',
  },
  school: {
    main: ['backpack', 'school', 'teacher-light'],
    around: ['pencil', 'alarm-clock', 'red-apple'],
    hues: [42, 16],
    slogan: '轻松开学，天天向上',
  },
  phone: {
    main: ['mobile-phone', 'laptop', 'video-game'],
    around: ['timer-clock', 'soccer-ball', 'open-book'],
    hues: [226, 200],
    slogan: '放下手机，多些陪伴',
  },
  talk: {
    main: ['hugging-face', 'parrot', 'telephone'],
    around: ['ear', 'speech-balloon', 'yellow-heart'],
    hues: [186, 212],
    slogan: '好好说话，好好倾听',
  },
  nature: {
    main: ['national-park', 'deciduous-tree', 'butterfly'],
    around: ['sunflower', 'butterfly', 'leaf-fluttering-in-wind'],
    hues: [110, 160],
    slogan: '周末去看看大自然',
  },
  music: {
    main: ['musical-keyboard', 'guitar', 'headphone'],
    around: ['musical-notes', 'musical-note', 'sparkles'],
    hues: [276, 316],
    slogan: '让音乐陪着长大',
  },
  growth: {
    main: ['seedling', 'giraffe', 'straight-ruler'],
    around: ['glass-of-milk', 'sun', 'droplet'],
    hues: [96, 54],
    slogan: '每一厘米，都算数',
  },
  posture: {
    main: ['woman-in-lotus-position-light', 'chair', 'man-standing-light'],
    around: ['straight-ruler', 'lotus', 'green-heart'],
    hues: [164, 128],
    slogan: '坐直一点，舒服一点',
  },
  water: {
    main: ['droplet', 'cup-with-straw', 'fountain'],
    around: ['droplet', 'lemon', 'ice'],
    hues: [192, 216],
    slogan: '渴之前，先喝水',
  },
  fruit: {
    main: ['red-apple', 'strawberry', 'watermelon'],
    around: ['tangerine', 'grapes', 'cherries'],
    hues: [8, 44],
    slogan: '每天水果，颜色多一点',
  },
  vegetable: {
    main: ['broccoli', 'carrot', 'leafy-green'],
    around: ['tomato', 'carrot', 'ear-of-corn'],
    hues: [86, 130],
    slogan: '让孩子爱上蔬菜',
  },
  milk: {
    main: ['glass-of-milk', 'cow-face', 'cheese-wedge'],
    around: ['cheese-wedge', 'cookie', 'bone'],
    hues: [204, 48],
    slogan: '每天一杯奶，骨骼更强',
  },
  summer: {
    main: ['watermelon', 'umbrella-on-ground', 'sun-with-face'],
    around: ['shaved-ice', 'sun', 'water-wave'],
    hues: [186, 50],
    slogan: '清爽过夏天',
  },
  winter: {
    main: ['snowman', 'steaming-bowl', 'gloves'],
    around: ['snowflake', 'scarf', 'snowflake'],
    hues: [204, 228],
    slogan: '暖暖和和过冬天',
  },
  habit: {
    main: ['spiral-calendar', 'alarm-clock', 'bullseye'],
    around: ['star', 'toothbrush', 'check-mark-button'],
    hues: [172, 204],
    slogan: '小习惯，大改变',
  },
  camp: {
    main: ['camping', 'teacher-light', 'tent'],
    around: ['evergreen-tree', 'ticket', 'sparkles'],
    hues: [168, 200],
    slogan: '线下实训营，把方法练到会',
  },
  hotel: {
    main: ['hotel', 'bed', 'house-with-garden'],
    around: ['steaming-bowl', 'deciduous-tree', 'sparkles'],
    hues: [36, 170],
    slogan: '住得安心，学得专心',
  },
  film: {
    main: ['clapper-board', 'movie-camera', 'robot'],
    around: ['mobile-phone', 'light-bulb', 'sparkles'],
    hues: [256, 206],
    slogan: '用AI，拍出好故事',
  },
  checkup: {
    main: ['stethoscope', 'clipboard'],
    around: ['red-heart', 'green-apple', 'sparkles'],
    hues: [186, 204],
    slogan: '听听身体想说什么',
  },
  memory: {
    main: ['brain', 'puzzle-piece', 'light-bulb'],
    around: ['light-bulb', 'fish', 'sparkles'],
    hues: [300, 260],
    slogan: '记得牢，有方法',
  },
}

/** Other words that stand for a topic in the path of a picture. */
const topicBySynonym: Record<string, string> = {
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

/** Returns the topic of the first word that has one. If no word has a topic, this is the family. */
export function getTopic(words: string[]): Topic {
  for (const word of words) {
    if (Object.hasOwn(topics, word)) return topics[word]
    if (Object.hasOwn(topicBySynonym, word)) return topics[topicBySynonym[word]]
  }
  return topics.family
}
