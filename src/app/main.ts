import { createApp } from 'vue'
import { relaunch } from '@/navigation'
import { mirrorAddress, routeInAddress } from '@/navigation/address'
import { appConfig } from '@/navigation/appConfig'
import { setPageLoader } from '@/navigation/stack'
import { watchAppState } from '@/platform/appState'
import App from './App.vue'
import { pageLoader } from './pageLoader'
import { answerServer } from './reactions'
import { start } from './start'
import './style.css'

setPageLoader(pageLoader)
answerServer()
watchAppState()

const asked = routeInAddress()
void relaunch(asked?.path ?? appConfig.entryPage, asked?.query, true)
createApp(App).mount('#app')
mirrorAddress()
start({ route: !asked })
