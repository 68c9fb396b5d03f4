/** Creates the launch arguments with which a link to a page of the app opens the app. */
export const createLink = (path: string) => `korvexvlmr://appParam/${path}`

export const LOGIN = 'pages/appLogin/AppLogin'
export const HOME = 'pages/index/Index'
export const CIRCLE = 'pages/circle/Circle'
export const COURSE = 'pages/home/courseDetail/CourseDetail'

/** The list of messages, which opens after a tap on a push message. */
export const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'

/** Where users who have deleted their account can undo that. */
export const COOLING_OFF = 'pages/profile/logoutCalmTime/LogoutCalmTime'
export const PHONE_BINDING = 'pages/profile/login/Login'
