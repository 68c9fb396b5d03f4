/**
 * What a computer voice reads in the audio lessons. It can't read Chinese characters, so `pinyin` contains the same
 * text in Latin letters, with the tone of each syllable as a digit. `text` is only there for readers of this file.
 */
export const audioLessons = [
  {
    file: 'sleep.webm',
    text: '晚上好，今天我们聊聊睡前的一小时。孩子睡不着，往往不是不困，而是还没有慢下来。睡前一小时，请把电视和手机收起来，把灯光调暗。先洗一个温水澡，再一起读一本轻松的小书。每天的顺序都一样，孩子的身体就会记住，现在该休息了。今晚就试一试吧，祝你们全家睡个好觉。',
    pinyin:
      'wan3shang5 hao3, jin1tian1 wo3men5 liao2liao5 shui4qian2 de5 yi4 xiao3shi2. hai2zi5 shui4 bu5 zhao2, wang3wang3 bu2shi4 bu2 kun4, er2shi4 hai2 mei2you3 man4 xia4lai5. shui4qian2 yi4 xiao3shi2, qing3 ba3 dian4shi4 he2 shou3ji1 shou1 qi3lai5, ba3 deng1guang1 tiao2 an4. xian1 xi3 yi2ge5 wen1shui3 zao3, zai4 yi4qi3 du2 yi4 ben3 qing1song1 de5 xiao3 shu1. mei3tian1 de5 shun4xu4 dou1 yi2yang4, hai2zi5 de5 shen1ti3 jiu4 hui4 ji4zhu4, xian4zai4 gai1 xiu1xi5 le5. jin1wan3 jiu4 shi4 yi5 shi4 ba5, zhu4 ni3men5 quan2jia1 shui4 ge5 hao3 jiao4.',
  },
  {
    file: 'eyes.webm',
    text: '大家好，今天说说怎样保护孩子的眼睛。最简单的办法，是每天到户外活动两小时，阴天也一样有用。看书写字二十分钟，就抬头看看窗外的远处，休息一下。读书的时候，眼睛离书本一尺，胸口离桌子一拳。每半年带孩子查一次视力，早发现，早调整。',
    pinyin:
      'da4jia1 hao3, jin1tian1 shuo1shuo5 zen3yang4 bao3hu4 hai2zi5 de5 yan3jing5. zui4 jian3dan1 de5 ban4fa3, shi4 mei3tian1 dao4 hu4wai4 huo2dong4 liang3 xiao3shi2, yin1tian1 ye3 yi2yang4 you3yong4. kan4shu1 xie3zi4 er4shi2 fen1zhong1, jiu4 tai2tou2 kan4kan5 chuang1wai4 de5 yuan3chu4, xiu1xi5 yi2xia4. du2shu1 de5 shi2hou5, yan3jing5 li2 shu1ben3 yi4 chi3, xiong1kou3 li2 zhuo1zi5 yi4 quan2. mei3 ban4nian2 dai4 hai2zi5 cha2 yi2ci4 shi4li4, zao3 fa1xian4, zao3 tiao2zheng3.',
  },
  {
    file: 'breakfast.webm',
    text: '早上好，今天聊聊怎样准备一份好早餐。记住四样东西：主食，鸡蛋或者牛奶，蔬菜，还有一点水果。比如一个小馒头，一个煮鸡蛋，一杯牛奶，再加几片黄瓜。前一天晚上把材料准备好，早上十分钟就够了。全家坐下来一起吃，孩子会吃得更香。',
    pinyin:
      'zao3shang5 hao3, jin1tian1 liao2liao5 zen3yang4 zhun3bei4 yi2fen4 hao3 zao3can1. ji4zhu4 si4yang4 dong1xi5, zhu3shi2, ji1dan4 huo4zhe3 niu2nai3, shu1cai4, hai2you3 yi4dian3 shui3guo3. bi3ru2 yi2ge5 xiao3 man2tou5, yi2ge5 zhu3 ji1dan4, yi4bei1 niu2nai3, zai4 jia1 ji3pian4 huang2gua1. qian2yi4tian1 wan3shang5 ba3 cai2liao4 zhun3bei4 hao3, zao3shang5 shi2 fen1zhong1 jiu4 gou4 le5. quan2jia1 zuo4 xia4lai5 yi4qi3 chi1, hai2zi5 hui4 chi1 de5 geng4 xiang1.',
  },
  {
    file: 'feelings.webm',
    text: '孩子发脾气的时候，先不要急着讲道理。第一步，蹲下来，看着他的眼睛。第二步，说出他的感受，比如：你很生气，因为积木倒了。第三步，安静地陪他一下，等他平静下来。最后，再一起想想，下次可以怎么做。被理解的孩子，才听得进道理。',
    pinyin:
      'hai2zi5 fa1 pi2qi5 de5 shi2hou5, xian1 bu2yao4 ji2zhe5 jiang3 dao4li3. di4yi1 bu4, dun1 xia4lai5, kan4zhe5 ta1 de5 yan3jing5. di4er4 bu4, shuo1chu1 ta1 de5 gan3shou4, bi3ru2, ni3 hen3 sheng1qi4, yin1wei4 ji1mu4 dao3 le5. di4san1 bu4, an1jing4 de5 pei2 ta1 yi2xia4, deng3 ta1 ping2jing4 xia4lai5. zui4hou4, zai4 yi4qi3 xiang3xiang5, xia4ci4 ke3yi3 zen3me5 zuo4. bei4 li3jie3 de5 hai2zi5, cai2 ting1 de5 jin4 dao4li3.',
  },
  {
    file: 'hands.webm',
    text: '洗手，是最简单的防病办法。饭前，便后，从外面回到家，都要洗手。先用清水把手打湿，抹上肥皂。搓一搓手心、手背和手指缝，再洗大拇指和指尖。认真搓满二十秒，差不多是唱两遍生日歌的时间。最后用清水冲干净，再用自己的毛巾擦干。',
    pinyin:
      'xi3shou3, shi4 zui4 jian3dan1 de5 fang2bing4 ban4fa3. fan4qian2, bian4hou4, cong2 wai4mian4 hui2dao4 jia1, dou1 yao4 xi3shou3. xian1 yong4 qing1shui3 ba3 shou3 da3shi1, mo3shang4 fei2zao4. cuo1 yi5 cuo1 shou3xin1, shou3bei4 he2 shou3zhi3 feng4, zai4 xi3 da4mu5zhi3 he2 zhi3jian1. ren4zhen1 cuo1 man3 er4shi2 miao3, cha4bu5duo1 shi4 chang4 liang3 bian4 sheng1ri4ge1 de5 shi2jian1. zui4hou4 yong4 qing1shui3 chong1 gan1jing4, zai4 yong4 zi4ji3 de5 mao2jin1 ca1gan1.',
  },
  {
    file: 'exercise.webm',
    text: '工作了一天，不妨和孩子一起动十分钟。先原地踏步一分钟，让身体热起来。再学小动物走路：小熊慢慢爬，青蛙向前跳，小鸟张开翅膀。然后两个人面对面，轻轻地拉一拉胳膊和腿。最后，一起深呼吸三次。每天动一点，比周末一次累坏自己更好。',
    pinyin:
      'gong1zuo4 le5 yi4tian1, bu4fang2 he2 hai2zi5 yi4qi3 dong4 shi2 fen1zhong1. xian1 yuan2di4 ta4bu4 yi4 fen1zhong1, rang4 shen1ti3 re4 qi3lai5. zai4 xue2 xiao3 dong4wu4 zou3lu4, xiao3 xiong2 man4man4 pa2, qing1wa1 xiang4qian2 tiao4, xiao3 niao3 zhang1kai1 chi4bang3. ran2hou4 liang3ge5 ren2 mian4 dui4 mian4, qing1qing1 de5 la1 yi5 la1 ge1bo5 he2 tui3. zui4hou4, yi4qi3 shen1 hu1xi1 san1 ci4. mei3tian1 dong4 yi4dian3, bi3 zhou1mo4 yi2ci4 lei4huai4 zi4ji3 geng4 hao3.',
  },
]
