// These files load only with the pages that need them. They are imported here so that `phone` has their commands, too.
import '../applePay'
import '../notifications'
import '../wechatApplet'
import type { PhoneCommands } from './phoneCommands'

const commands: Record<Exclude<keyof PhoneCommands, 'help'>, [example: string, description: string]> = {
  launch: ["launch('korvexvlmr://appParam/pages/…')", '启动参数，例如其他应用里的链接'],
  setInstalled: ["setInstalled('wechat' | 'alipay' | 'wecom', false | true)", '手机上有没有这个应用'],
  emptyStorage: ['emptyStorage()', '系统因空间不足清空网页存储，iPhone 上应仍是登录状态'],
  setConnected: ['setConnected(false | true)', '网络断开、恢复的提示'],
  setNetworkType: ["setNetworkType('wifi' | '4g')", '网络类型'],
  allowNotifications: ['allowNotifications(false | true)', '系统是否允许通知，下次启动时生效'],
  tapPushMessage: ["tapPushMessage('offline' | 'online')", '点击一条推送消息'],
  receivePushMessage: ['receivePushMessage()', '收到一条推送消息'],
  setOldWechat: ['setOldWechat(true | false)', '微信是否为没有“获取头像昵称”接口的旧版本'],
  addApplePurchase: ["addApplePurchase('com.velmora.velmoraapp68')", '一笔已扣费、未到账的充值，充值页下次显示时补单'],
}

export const printHelp = () =>
  console.info(
    Object.values(commands)
      .map(([example, description]) => `phone.${example}：${description}`)
      .join('\n'),
  )
