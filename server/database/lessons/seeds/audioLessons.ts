import { EXPERT_ID } from '../experts'
import type { SeedLesson } from './seedLesson'

/**
 * The audio lessons "每天一分钟" (one minute a day), which are free for all users. The oldest is the first, so new ones go
 * to the end.
 */
export const seedAudioLessons: SeedLesson[] = [
  {
    id: 3099,
    title: '夏天的第一根冰棍',
    topic: 'summer',
    expertId: EXPERT_ID.NUTRITIONIST,
    // Was withdrawn: no list contains it, but old links still open it.
    isPublished: false,
    text: '明年夏天再见。',
  },
  {
    id: 3001,
    title: '洗手二十秒，唱两遍生日歌',
    topic: 'skin',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
进门先别抱，先洗手。手心、手背、指缝、大拇指，最后是指尖，搓满二十秒，差不多唱两遍生日歌。
水池太高，就放一张稳稳的小凳子。够得着水龙头的孩子，不用你喊第三遍。
有一天，他会站在凳子上提醒你：“爸爸，你只唱了一遍。”`,
  },
  {
    id: 3002,
    title: '看二十分钟书，数一数对面的窗',
    topic: 'eyes',
    placeholderAudio: 'eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
书看得正入迷，喊他“休息一下眼睛”，多半喊不动。换成一道小题试试：“对面楼里，有几扇窗亮着灯？”
数窗户的时候，眼睛已经离开书本，望到远处去了。看二十分钟，数一回，数错了也没关系。
没有楼可数，就找最远的那棵树。`,
  },
  {
    id: 3003,
    title: '听懂孩子的情绪',
    topic: 'emotion',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
冰淇淋掉在地上，他站在路边大哭。我们嘴边有一句现成的话：“别哭了，再买一个不就行了？”
先咽下去，蹲下来，换一句：“才吃了一口就掉了，好可惜。”他也许会哭得更响，那是因为有人懂了。等他靠过来，再商量怎么办。
今天的小作业：有一次，先说感受，再说道理。`,
  },
  {
    id: 3004,
    title: '等水烧开，踮踮脚尖',
    topic: 'sport',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
水烧开之前，有三分钟没事做。先别掏手机，和孩子到餐桌边扶稳，脚跟慢慢抬起来，停一下，再慢慢放下。
做十次，小腿会有一点酸，那是它在干活。孩子站不稳，就让他拉着你的衣角。
水开了，运动也做完了。这杯茶，喝起来好像香一点。`,
  },
  {
    id: 3005,
    title: '睡前刷牙，大人再补一遍',
    topic: 'teeth',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
水池边，一天有两件大事：饭前洗手，睡前刷牙。
含氟牙膏不用多，三岁前挤一粒米那么大，三岁后一颗豌豆那么大。让他自己先刷两分钟。六七岁以前，小手还不够巧，大人接过来补一遍，最里面那颗别忘了。
刷完只喝清水。这时候谁递来小饼干，谁就陪他重刷。`,
  },
  {
    id: 3006,
    title: '晚上九点，手机先去睡觉',
    topic: 'phone',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
我们催孩子“别看了，快睡”，自己手里常常也亮着一块屏幕。
今晚给全家的手机找个睡觉的地方，客厅的抽屉、柜子上的小篮子都行。谁放得最晚，谁明天早上负责拉窗帘。
头两天手会痒，总觉得有人在找你。到了第三天你会发现，真正找你的那个人，正抱着一本书站在床边。`,
  },
  {
    id: 3007,
    title: '一句“谢谢你帮忙”',
    topic: 'family',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
他端着碗往厨房走，剩下的汤在碗边晃。“小心点”已经到了嘴边，先等一等。
等碗放稳了，看着他说：“谢谢你帮忙，桌子一下子就空了。”洒出来的几滴，两个人一起擦。
孩子抢着做事，多半是喜欢那种感觉：这个家，少不了我。明天，把筷子也交给他。`,
  },
  {
    id: 3008,
    title: '早上没胃口，先喝两口温水',
    topic: 'food',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
刚起床，胃还没醒。早饭端到面前他就皱眉头，不一定是嫌你做得不好吃。
先喝两口温水，去洗脸、穿衣服，过十分钟再坐下来。盛小半碗，吃完再添，比对着满满一碗发愁强。
要是天天早上都吃不下，就回头看看晚饭和夜宵，是不是吃得太晚、太饱了。`,
  },
  {
    id: 3009,
    title: '葡萄，竖着切开再给他',
    topic: 'fruit',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
葡萄和小番茄又圆又滑，大小正好能堵住小孩子的喉咙。五岁以前，竖着切成四瓣再给他。整粒的坚果、果冻和硬糖，也先等一等。
吃东西的时候坐好，不跑，不躺，也别逗他大笑。
带去公园的水果，在家就切好。多花两分钟，你在长椅上能坐得踏实一点。`,
  },
  {
    id: 3010,
    title: '打喷嚏，请胳膊肘帮忙',
    topic: 'cold',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
鼻子一痒，手总是比脑子快，一下就捂上去了。接着，这只手去按电梯，去拿饼干。
教孩子一个新动作：抬起胳膊，对着肘弯打喷嚏，像一架小飞机准备起飞。用了纸巾就扔掉，再去洗手。
他忘了也不用说他，大人带头做。等哪天外公在饭桌边也“起飞”了，全家就都学会了。`,
  },
  {
    id: 3011,
    title: '关灯前，说三件小小的好事',
    topic: 'sleep',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
灯一关，孩子的话反而多了。别急着说“快睡”，留三分钟，每人讲三件今天的好事。
不用多大。豆浆是甜的，同桌借给我一块橡皮，回家路上看见一只胖猫。你也讲一件：“一出地铁，就看见你在等我。”
讲到第三件，声音慢了，眼皮也重了。明天的好事，明天再数。`,
  },
  {
    id: 3012,
    title: '爸爸下班，先当五分钟大树',
    topic: 'father',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
推开门，包还没放下，腿已经被抱住了。累是真的累，那就别动，当一棵树。
站稳，让小猴子坐在你的脚背上，抱紧树干。走两步，就是一棵会走路的树。腰不舒服的爸爸，坐到地垫上当一座山，让他来爬。
五分钟后告诉他：“大树要浇水了。”他会跑去给你倒一杯水。`,
  },
  {
    id: 3013,
    title: '把“快点”换成一件小事',
    topic: 'talk',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.SCHOOL_TEACHER,
    text: `
“快点，快点！”一个早上说了八遍，鞋还摆在原来的地方。
“快点”太大了，孩子不知道从哪里开始。说小一点：“先把左脚放进去。”左脚好了，右脚自己会跟上。
要出门的时候，提前五分钟告诉他一声。少催几句，门口就少一个掉眼泪的人。有时候，那个人是你。`,
  },
  {
    id: 3014,
    title: '写作业时，小脚要踩得到地',
    topic: 'posture',
    placeholderAudio: 'eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
看看他写字时的两只脚，是不是悬在半空，一晃一晃的？脚没有着落，身子就往前趴，眼睛也越凑越近。
搬一张小板凳垫在脚下，让膝盖弯成直角。再量三下：眼睛离书一尺，胸口离桌一拳，手指离笔尖一寸。
量到胸口那一拳，可以顺便挠个痒痒。笑完了，坐得更直。`,
  },
  {
    id: 3015,
    title: '先上桌的那盘青菜',
    topic: 'vegetable',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
饭还没好，孩子已经在厨房门口转了三圈。这是一天里，青菜最受欢迎的五分钟。
黄瓜条、焯好的西兰花，先端出去，什么也别说。肉还在锅里，他饿了，自己会伸手。
吃了几块，别鼓掌，也别数。一数，青菜就又变成任务了。`,
  },
  {
    id: 3016,
    title: '膝盖摔破了，先用清水冲',
    topic: 'skin',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
先抱一抱他，再把自己的手洗干净。用流动的清水冲掉伤口上的沙子，拿干净的纱布轻轻按住，止了血，贴上创可贴。图案让他自己挑。
牙膏、酱油、香灰，都不要往上抹。伤口很深，脏东西冲不出来，按了十分钟还在流血，或者是被动物咬伤、抓伤的，马上去医院。
等他不哭了，可以说一句：“你刚才跑得真快。”`,
  },
  {
    id: 3017,
    title: '一喝牛奶，肚子就咕咕叫',
    topic: 'milk',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
有的孩子喝完牛奶，肚子胀，总跑厕所。常见的原因是不太能消化乳糖，他没有挑食，也不是娇气。
别空着肚子喝。先吃几口馒头，再喝小半杯，一天分两三次。还是不舒服，就换成酸奶，或者无乳糖的牛奶。
如果一喝就起疹子、呕吐，可能是过敏，先停下来，去问问医生。`,
  },
  {
    id: 3018,
    title: '阴天也出门，捡一片叶子回家',
    topic: 'nature',
    placeholderAudio: 'eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
“今天没太阳，算了吧。”先别急着脱鞋。哪怕是阴天，外面也比客厅亮得多，眼睛喜欢这样的光。
不用跑很远，绕着小区走一圈就好。给他一个任务：找一片样子最怪的叶子，带回来给奶奶看。
一片叶子，常常要找半个小时。你看，户外时间就这样凑出来了。`,
  },
  {
    id: 3019,
    title: '吵了架，也让孩子看见你们和好',
    topic: 'family',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
大人的声音一高，孩子在房间里都听得见。他不知道你们为什么吵，常常会想：是不是因为我？
等两个人都静下来，去告诉他：“刚才爸爸妈妈在生气，不是你的错，我们已经说好了。”当着他的面，给对方倒杯水，说声对不起。
谁家都会有争吵。吵完以后怎样走回来，孩子也在学。`,
  },
  {
    id: 3020,
    title: '上学路上，留一段用脚走',
    topic: 'growth',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
早一站下车，或者把车停得远一点，留出十分钟，牵着手走到学校。
路上不背课文，也不检查红领巾。踩一踩地砖的格子，比一比谁的影子长。走到校门口，人醒了，身子也热了。
过马路时，手要牵紧。等哪天他说“妈妈，送到这儿就行了”，你会很想念这段路。`,
  },
  {
    id: 3021,
    title: '同一本书，他要听第二十遍',
    topic: 'reading',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.SCHOOL_TEACHER,
    text: `
“还要听小熊那本。”你都会背了，他还是睁大眼睛，等着小熊掉进水里。
听第一遍，他想知道后来怎么样；听第二十遍，他想确认，后来还是那样。熟悉的故事让人安心，好多句子也悄悄住进了他的脑袋。
今晚故意念错一个词。他会马上纠正你，神气得像个小老师。`,
  },
  {
    id: 3022,
    title: '查视力那天，别提前背视力表',
    topic: 'eyes',
    placeholderAudio: 'eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
有的孩子太想拿满分，排队的时候就把视力表背下来了。分数很漂亮，眼睛却没有查清楚。
出门前告诉他：“看不清，就说看不清，这不是考试。”每半年查一次，把结果和日期记在一起，连起来看，才知道有没有变化。
如果他平时总是眯眼、歪头，或者凑到电视跟前，就别等到下一个半年了。`,
  },
  {
    id: 3023,
    title: '让他自己剥一个鸡蛋',
    topic: 'food',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
一个鸡蛋，你剥要十秒，他剥要三分钟，蛋白坑坑洼洼，壳掉了一地。
让他剥。自己剥出来的，再难看也吃得香。周末早上不赶时间，就从这件事开始，下一次，再请他撕生菜、抹果酱。
鸡蛋要煮熟，放温了再给他。至于地上的蛋壳，他扫一半，你扫一半。`,
  },
  {
    id: 3024,
    title: '快要吼出来时，先去倒杯水',
    topic: 'mother',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
牛奶洒了第二次，你听见自己的声音开始变尖。
看一眼，孩子是安全的，就告诉他：“妈妈有点生气，我去喝口水，马上回来。”慢慢喝，慢慢吐气，吐得比吸得长一点。
要是已经吼了，也来得及补一句：“我刚才太大声了，对不起。”孩子原谅你，往往比你原谅自己快得多。`,
  },
  {
    id: 3025,
    title: '单脚站一站，看谁先笑',
    topic: 'sport',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
面对面站好，抬起一只脚，张开胳膊，像两只白鹭。数到十，换另一只脚。
小一点的孩子能站几秒就很好，晃来晃去也算，他的身体正在学怎么稳住自己。站稳了，再加点难度：学一声鸟叫。
谁先笑，谁去关客厅的灯。爷爷也想参加，就请他扶着椅背。`,
  },
  {
    id: 3026,
    title: '洗澡水，先问问手肘',
    topic: 'baby',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
大人的手天天端热碗，不那么怕烫。给宝宝试水温，要用手肘内侧，觉得温温的就合适，大约三十七八度。
先放凉水，再加热水，搅匀了才抱他进来。洗澡时，一只手始终扶着他。门铃响了，要么不理，要么裹上浴巾，抱着他一起去。
洗完擦干，讲一个短短的故事。这一天，就香香软软地结束了。`,
  },
  {
    id: 3027,
    title: '他说“没有人跟我玩”',
    topic: 'school',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.SCHOOL_TEACHER,
    text: `
听到这句话，心一下子就揪紧了，恨不得马上给老师打电话。先坐下来，听他说完。
有时候，他只是课间那十分钟落了单。问问他：“明天，你想先去找谁？”再在家里练一句：“我可以和你们一起玩吗？”你来演那个同学，演得调皮一点。
如果接连一两周都是这样，或者有人欺负他，就去找老师，别让他一个人扛着。`,
  },
  {
    id: 3028,
    title: '放一首歌，跳完再写作业',
    topic: 'music',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
在学校坐了一天，回到家又要坐下，难怪他一到书桌前，就像椅子上长了刺。
先放一首他喜欢的歌，三分钟，想怎么跳就怎么跳。学小熊，学青蛙，做广播体操，都行。你在旁边拍手，一起跳更好。
歌停了，喝口水，翻开本子。今天他点歌，明天轮到你。`,
  },
]
