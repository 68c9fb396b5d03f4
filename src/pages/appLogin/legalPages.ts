/** The pages with the legal texts to which the login page links, by the names of the texts. */
export const legalPages: Record<string, string> = {
  服务使用协议: 'pages/agreement/agreement',
  用户协议: 'pages/privacy/privacy',
  隐私协议: 'pages/newPrivacy/NewPrivacy',
  免责声明: 'pages/disclaimers/Disclaimers',
}
