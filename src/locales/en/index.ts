import codes from './codes.json'
import features from './features.json'
import label from './label.json'
import messages from './messages.json'
import notifications from './notifications.json'
import pages from './pages.json'

/** The texts that the program brings along. The service's catalogues hold the same keys. */
export const EnglishMessages = { ...pages, ...label, ...messages, ...notifications, ...codes, ...features }
