import codes from './codes.json'
import features from './features.json'
import label from './label.json'
import messages from './messages.json'
import notifications from './notifications.json'
import pages from './pages.json'

/** The English texts of the keys that a service sends, for those that it lacks. */
export const EnglishMessages = { ...pages, ...label, ...messages, ...notifications, ...codes, ...features }
