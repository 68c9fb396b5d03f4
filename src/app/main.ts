import { createApp } from 'vue'
import { mirrorAddress, routeInAddress } from '@/navigation/address'
import { setPageLoader } from '@/navigation/stack'
import { watchAppState } from '@/platform/appState'
import App from './App.vue'
import { markMissingPictures } from './missingPictures'
import { dropPreloadLinks, pageLoader } from './pageLoader'
import { answerServer } from './reactions'
import { start } from './start'
import './style.css'

setPageLoader(pageLoader)
dropPreloadLinks()
answerServer()
watchAppState()
markMissingPictures()
start(routeInAddress())
createApp(App).mount('#app')
mirrorAddress()
