import IconActivity from '@tabler/icons-react-native/IconActivity';
import IconAlarm from '@tabler/icons-react-native/IconAlarm';
import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircle';
import IconAlertTriangle from '@tabler/icons-react-native/IconAlertTriangle';
import IconAtom from '@tabler/icons-react-native/IconAtom';
import IconBallBasketball from '@tabler/icons-react-native/IconBallBasketball';
import IconBallFootball from '@tabler/icons-react-native/IconBallFootball';
import IconBarbell from '@tabler/icons-react-native/IconBarbell';
import IconBed from '@tabler/icons-react-native/IconBed';
import IconBell from '@tabler/icons-react-native/IconBell';
import IconBike from '@tabler/icons-react-native/IconBike';
import IconBolt from '@tabler/icons-react-native/IconBolt';
import IconBook from '@tabler/icons-react-native/IconBook';
import IconBookmark from '@tabler/icons-react-native/IconBookmark';
import IconBrain from '@tabler/icons-react-native/IconBrain';
import IconBriefcase from '@tabler/icons-react-native/IconBriefcase';
import IconBug from '@tabler/icons-react-native/IconBug';
import IconBuilding from '@tabler/icons-react-native/IconBuilding';
import IconBuildingHospital from '@tabler/icons-react-native/IconBuildingHospital';
import IconBuildingSkyscraper from '@tabler/icons-react-native/IconBuildingSkyscraper';
import IconBuildingStore from '@tabler/icons-react-native/IconBuildingStore';
import IconBulb from '@tabler/icons-react-native/IconBulb';
import IconBus from '@tabler/icons-react-native/IconBus';
import IconCalculator from '@tabler/icons-react-native/IconCalculator';
import IconCalendar from '@tabler/icons-react-native/IconCalendar';
import IconCamera from '@tabler/icons-react-native/IconCamera';
import IconCash from '@tabler/icons-react-native/IconCash';
import IconCat from '@tabler/icons-react-native/IconCat';
import IconCertificate from '@tabler/icons-react-native/IconCertificate';
import IconChartBar from '@tabler/icons-react-native/IconChartBar';
import IconChartPie from '@tabler/icons-react-native/IconChartPie';
import IconCircleCheck from '@tabler/icons-react-native/IconCircleCheck';
import IconCircleMinus from '@tabler/icons-react-native/IconCircleMinus';
import IconCirclePlus from '@tabler/icons-react-native/IconCirclePlus';
import IconCircleX from '@tabler/icons-react-native/IconCircleX';
import IconClipboardCheck from '@tabler/icons-react-native/IconClipboardCheck';
import IconClock from '@tabler/icons-react-native/IconClock';
import IconCloud from '@tabler/icons-react-native/IconCloud';
import IconCode from '@tabler/icons-react-native/IconCode';
import IconCoffee from '@tabler/icons-react-native/IconCoffee';
import IconCompass from '@tabler/icons-react-native/IconCompass';
import IconConfetti from '@tabler/icons-react-native/IconConfetti';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconCpu from '@tabler/icons-react-native/IconCpu';
import IconCreditCard from '@tabler/icons-react-native/IconCreditCard';
import IconCrown from '@tabler/icons-react-native/IconCrown';
import IconCurrencyDollar from '@tabler/icons-react-native/IconCurrencyDollar';
import IconDatabase from '@tabler/icons-react-native/IconDatabase';
import IconDeviceDesktop from '@tabler/icons-react-native/IconDeviceDesktop';
import IconDeviceGamepad2 from '@tabler/icons-react-native/IconDeviceGamepad2';
import IconDeviceLaptop from '@tabler/icons-react-native/IconDeviceLaptop';
import IconDeviceMobile from '@tabler/icons-react-native/IconDeviceMobile';
import IconDeviceTv from '@tabler/icons-react-native/IconDeviceTv';
import IconDiscount from '@tabler/icons-react-native/IconDiscount';
import IconDna2 from '@tabler/icons-react-native/IconDna2';
import IconDownload from '@tabler/icons-react-native/IconDownload';
import IconDroplet from '@tabler/icons-react-native/IconDroplet';
import IconEye from '@tabler/icons-react-native/IconEye';
import IconEyeglass from '@tabler/icons-react-native/IconEyeglass';
import IconFileText from '@tabler/icons-react-native/IconFileText';
import IconFilter from '@tabler/icons-react-native/IconFilter';
import IconFirstAidKit from '@tabler/icons-react-native/IconFirstAidKit';
import IconFlag from '@tabler/icons-react-native/IconFlag';
import IconFlame from '@tabler/icons-react-native/IconFlame';
import IconFolder from '@tabler/icons-react-native/IconFolder';
import IconGift from '@tabler/icons-react-native/IconGift';
import IconGlassFull from '@tabler/icons-react-native/IconGlassFull';
import IconGlobe from '@tabler/icons-react-native/IconGlobe';
import IconHash from '@tabler/icons-react-native/IconHash';
import IconHeadphones from '@tabler/icons-react-native/IconHeadphones';
import IconHeart from '@tabler/icons-react-native/IconHeart';
import IconHeartHandshake from '@tabler/icons-react-native/IconHeartHandshake';
import IconHelpCircle from '@tabler/icons-react-native/IconHelpCircle';
import IconHierarchy from '@tabler/icons-react-native/IconHierarchy';
import IconHistory from '@tabler/icons-react-native/IconHistory';
import IconHome from '@tabler/icons-react-native/IconHome';
import IconHourglass from '@tabler/icons-react-native/IconHourglass';
import IconInbox from '@tabler/icons-react-native/IconInbox';
import IconInfoCircle from '@tabler/icons-react-native/IconInfoCircle';
import IconKey from '@tabler/icons-react-native/IconKey';
import IconLanguage from '@tabler/icons-react-native/IconLanguage';
import IconLayoutGrid from '@tabler/icons-react-native/IconLayoutGrid';
import IconLeaf from '@tabler/icons-react-native/IconLeaf';
import IconLink from '@tabler/icons-react-native/IconLink';
import IconListCheck from '@tabler/icons-react-native/IconListCheck';
import IconListNumbers from '@tabler/icons-react-native/IconListNumbers';
import IconLock from '@tabler/icons-react-native/IconLock';
import IconLuggage from '@tabler/icons-react-native/IconLuggage';
import IconMail from '@tabler/icons-react-native/IconMail';
import IconMap from '@tabler/icons-react-native/IconMap';
import IconMapPin from '@tabler/icons-react-native/IconMapPin';
import IconMedal from '@tabler/icons-react-native/IconMedal';
import IconMessages from '@tabler/icons-react-native/IconMessages';
import IconMicrophone from '@tabler/icons-react-native/IconMicrophone';
import IconMoon from '@tabler/icons-react-native/IconMoon';
import IconMountain from '@tabler/icons-react-native/IconMountain';
import IconMovie from '@tabler/icons-react-native/IconMovie';
import IconMusic from '@tabler/icons-react-native/IconMusic';
import IconNote from '@tabler/icons-react-native/IconNote';
import IconNotebook from '@tabler/icons-react-native/IconNotebook';
import IconPackage from '@tabler/icons-react-native/IconPackage';
import IconPalette from '@tabler/icons-react-native/IconPalette';
import IconPaw from '@tabler/icons-react-native/IconPaw';
import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconPercentage from '@tabler/icons-react-native/IconPercentage';
import IconPhone from '@tabler/icons-react-native/IconPhone';
import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import IconPigMoney from '@tabler/icons-react-native/IconPigMoney';
import IconPill from '@tabler/icons-react-native/IconPill';
import IconPin from '@tabler/icons-react-native/IconPin';
import IconPlane from '@tabler/icons-react-native/IconPlane';
import IconPlanet from '@tabler/icons-react-native/IconPlanet';
import IconPlayerPlay from '@tabler/icons-react-native/IconPlayerPlay';
import IconPresentationAnalytics from '@tabler/icons-react-native/IconPresentationAnalytics';
import IconReceipt from '@tabler/icons-react-native/IconReceipt';
import IconRefresh from '@tabler/icons-react-native/IconRefresh';
import IconRocket from '@tabler/icons-react-native/IconRocket';
import IconRosetteDiscountCheck from '@tabler/icons-react-native/IconRosetteDiscountCheck';
import IconRoute from '@tabler/icons-react-native/IconRoute';
import IconRuler from '@tabler/icons-react-native/IconRuler';
import IconRun from '@tabler/icons-react-native/IconRun';
import IconScale from '@tabler/icons-react-native/IconScale';
import IconSchool from '@tabler/icons-react-native/IconSchool';
import IconSearch from '@tabler/icons-react-native/IconSearch';
import IconServer from '@tabler/icons-react-native/IconServer';
import IconSettings from '@tabler/icons-react-native/IconSettings';
import IconShieldCheck from '@tabler/icons-react-native/IconShieldCheck';
import IconShirt from '@tabler/icons-react-native/IconShirt';
import IconShoppingBag from '@tabler/icons-react-native/IconShoppingBag';
import IconShoppingCart from '@tabler/icons-react-native/IconShoppingCart';
import IconSnowflake from '@tabler/icons-react-native/IconSnowflake';
import IconSofa from '@tabler/icons-react-native/IconSofa';
import IconSparkles from '@tabler/icons-react-native/IconSparkles';
import IconStack2 from '@tabler/icons-react-native/IconStack2';
import IconStar from '@tabler/icons-react-native/IconStar';
import IconStethoscope from '@tabler/icons-react-native/IconStethoscope';
import IconStopwatch from '@tabler/icons-react-native/IconStopwatch';
import IconSun from '@tabler/icons-react-native/IconSun';
import IconTag from '@tabler/icons-react-native/IconTag';
import IconTarget from '@tabler/icons-react-native/IconTarget';
import IconTelescope from '@tabler/icons-react-native/IconTelescope';
import IconTemperature from '@tabler/icons-react-native/IconTemperature';
import IconTerminal2 from '@tabler/icons-react-native/IconTerminal2';
import IconTestPipe from '@tabler/icons-react-native/IconTestPipe';
import IconThumbUp from '@tabler/icons-react-native/IconThumbUp';
import IconTicket from '@tabler/icons-react-native/IconTicket';
import IconTools from '@tabler/icons-react-native/IconTools';
import IconToolsKitchen2 from '@tabler/icons-react-native/IconToolsKitchen2';
import IconTrain from '@tabler/icons-react-native/IconTrain';
import IconTrash from '@tabler/icons-react-native/IconTrash';
import IconTrendingDown from '@tabler/icons-react-native/IconTrendingDown';
import IconTrendingUp from '@tabler/icons-react-native/IconTrendingUp';
import IconTrophy from '@tabler/icons-react-native/IconTrophy';
import IconTruck from '@tabler/icons-react-native/IconTruck';
import IconUmbrella from '@tabler/icons-react-native/IconUmbrella';
import IconUpload from '@tabler/icons-react-native/IconUpload';
import IconUser from '@tabler/icons-react-native/IconUser';
import IconUsers from '@tabler/icons-react-native/IconUsers';
import IconWalk from '@tabler/icons-react-native/IconWalk';
import IconWallet from '@tabler/icons-react-native/IconWallet';
import IconWand from '@tabler/icons-react-native/IconWand';
import IconWind from '@tabler/icons-react-native/IconWind';
import IconWorld from '@tabler/icons-react-native/IconWorld';
import IconYoga from '@tabler/icons-react-native/IconYoga';
import IconZzz from '@tabler/icons-react-native/IconZzz';

import type { IconPair } from '../icon';

/** The words that a glyph answers to. Where two rows share a word, the first one has it. */
export const GLYPHS: readonly (readonly [sf: IconPair['sf'], fallback: IconPair['fallback'], words: string])[] = [
  ['star.fill', IconStar, 'star favorite favourite rating best'],
  ['sparkles', IconSparkles, 'stars sparkle sparkles ai magic new'],
  ['wand.and.stars', IconWand, 'wand magicwand'],
  ['chart.bar.fill', IconChartBar, 'chart barchart bar analytics stats statistics data'],
  ['chart.line.uptrend.xyaxis', IconTrendingUp, 'graph trend trendup growth up increase linechart line'],
  ['chart.line.downtrend.xyaxis', IconTrendingDown, 'trenddown decline down decrease loss'],
  ['chart.pie.fill', IconChartPie, 'pie piechart share breakdown'],
  ['chart.bar.doc.horizontal.fill', IconPresentationAnalytics, 'presentation slides report'],
  ['calendar', IconCalendar, 'calendar date day schedule event'],
  ['clock.fill', IconClock, 'clock time hour duration'],
  ['stopwatch.fill', IconStopwatch, 'stopwatch timer speed fast'],
  ['hourglass', IconHourglass, 'hourglass wait waiting pending'],
  ['alarm.fill', IconAlarm, 'alarm reminder'],
  ['clock.arrow.circlepath', IconHistory, 'history past recent'],
  ['dollarsign.circle.fill', IconCurrencyDollar, 'money dollar price cost usd cash currency'],
  ['wallet.pass.fill', IconWallet, 'wallet budget spending'],
  ['banknote.fill', IconCash, 'banknote bill payment pay salary income'],
  ['building.columns.fill', IconPigMoney, 'moneybag savings invest investment fund'],
  ['creditcard.fill', IconCreditCard, 'card creditcard credit debit'],
  ['doc.plaintext.fill', IconReceipt, 'receipt invoice'],
  ['percent', IconPercentage, 'percent percentage rate interest'],
  ['tag.fill', IconDiscount, 'sale discount deal offer'],
  ['tag.fill', IconTag, 'tag label pricetag'],
  ['person.fill', IconUser, 'user person profile account me'],
  ['person.2.fill', IconUsers, 'users people team group community audience'],
  ['person.2.fill', IconHeartHandshake, 'handshake partner partnership agreement'],
  ['globe', IconWorld, 'globe world web internet global international'],
  ['globe.americas.fill', IconGlobe, 'earth planetearth'],
  ['globe.europe.africa.fill', IconPlanet, 'planet space'],
  ['map.fill', IconMap, 'map maps'],
  ['mappin.and.ellipse', IconMapPin, 'location pin place mappin address destination'],
  ['safari.fill', IconCompass, 'compass explore direction navigate navigation'],
  ['point.topleft.down.to.point.bottomright.curvepath.fill', IconRoute, 'route path journey itinerary directions'],
  ['book.fill', IconBook, 'book read reading library'],
  ['book.closed.fill', IconNotebook, 'notebook journal diary'],
  ['note.text', IconNote, 'notes note memo'],
  ['doc.text.fill', IconFileText, 'document doc file page text article'],
  ['folder.fill', IconFolder, 'folder directory'],
  ['graduationcap.fill', IconSchool, 'school education learn learning study graduation course'],
  ['scroll.fill', IconCertificate, 'diploma certificate degree'],
  ['chevron.left.forwardslash.chevron.right', IconCode, 'code coding developer dev'],
  ['terminal.fill', IconTerminal2, 'programming terminal console'],
  ['ladybug.fill', IconBug, 'bug issue debug'],
  ['cpu.fill', IconCpu, 'cpu chip processor hardware'],
  ['cylinder.split.1x2.fill', IconDatabase, 'database db storage'],
  ['server.rack', IconServer, 'server hosting backend'],
  ['rectangle.connected.to.line.below', IconHierarchy, 'structure architecture hierarchy system'],
  ['square.3.layers.3d', IconStack2, 'layers stack'],
  ['square.grid.2x2.fill', IconLayoutGrid, 'widget grid apps app dashboard'],
  ['gearshape.fill', IconSettings, 'settings gear config configure options'],
  ['wrench.and.screwdriver.fill', IconTools, 'tools toolbox tool build repair'],
  ['ruler.fill', IconRuler, 'ruler measure size dimensions'],
  ['scalemass.fill', IconScale, 'scale balance compare weight law legal'],
  ['heart.fill', IconHeart, 'heart love like favorite health'],
  ['waveform.path.ecg', IconActivity, 'pulse heartbeat heartrate vitals'],
  ['cross.case.fill', IconFirstAidKit, 'medical healthcare'],
  ['stethoscope', IconStethoscope, 'stethoscope doctor'],
  ['pills.fill', IconPill, 'pill medicine medication drug'],
  ['cross.circle.fill', IconBuildingHospital, 'hospital clinic'],
  ['brain.head.profile', IconBrain, 'brain mind think thinking idea psychology'],
  ['testtube.2', IconDna2, 'dna genetics biology'],
  ['atom', IconAtom, 'atom physics science'],
  ['testtube.2', IconTestPipe, 'testtube lab chemistry experiment'],
  ['binoculars.fill', IconTelescope, 'telescope astronomy discover'],
  ['dumbbell.fill', IconBarbell, 'dumbbell gym workout fitness exercise strength'],
  ['figure.run', IconRun, 'running run cardio'],
  ['figure.walk', IconWalk, 'walking walk steps'],
  ['figure.hiking', IconMountain, 'hiking hike trail mountain mountains outdoors'],
  ['bicycle', IconBike, 'bicycle bike cycling'],
  ['figure.mind.and.body', IconYoga, 'meditation yoga calm mindfulness'],
  ['moon.zzz.fill', IconZzz, 'sleep sleeping rest'],
  ['basketball.fill', IconBallBasketball, 'basketball sport sports'],
  ['soccerball', IconBallFootball, 'football soccer'],
  ['bolt.fill', IconBolt, 'bolt lightning energy power electric flash quick'],
  ['flame.fill', IconFlame, 'fire flame hot trending calories burn'],
  ['leaf.fill', IconLeaf, 'leaf nature plant eco green environment'],
  ['drop.fill', IconDroplet, 'water drop droplet hydration rain'],
  ['sun.max.fill', IconSun, 'sun sunny day light'],
  ['moon.fill', IconMoon, 'moon night dark'],
  ['cloud.fill', IconCloud, 'cloud cloudy weather'],
  ['snowflake', IconSnowflake, 'snow snowflake cold winter'],
  ['wind', IconWind, 'wind windy air'],
  ['umbrella.fill', IconUmbrella, 'umbrella'],
  ['thermometer.medium', IconTemperature, 'thermometer temperature'],
  ['checkmark.circle.fill', IconCircleCheck, 'check done success yes ok complete completed tick'],
  ['checkmark.seal.fill', IconRosetteDiscountCheck, 'verified approved official'],
  ['xmark.circle.fill', IconCircleX, 'close cross no x cancel wrong error fail'],
  ['plus.circle.fill', IconCirclePlus, 'add plus pro pros advantage'],
  ['minus.circle.fill', IconCircleMinus, 'minus con cons disadvantage'],
  ['info.circle.fill', IconInfoCircle, 'info information about'],
  ['questionmark.circle.fill', IconHelpCircle, 'question help faq unknown'],
  ['exclamationmark.triangle.fill', IconAlertTriangle, 'warning caution alert attention'],
  ['exclamationmark.circle.fill', IconAlertCircle, 'danger risk critical'],
  ['checkmark.shield.fill', IconShieldCheck, 'shield security secure safe safety protect protection privacy'],
  ['lock.fill', IconLock, 'lock locked private password'],
  ['key.fill', IconKey, 'key access login'],
  ['eye.fill', IconEye, 'eye view visibility watch see'],
  ['flag.fill', IconFlag, 'flag goal milestone country'],
  ['target', IconTarget, 'target aim focus objective'],
  ['paperplane.fill', IconRocket, 'rocket launch startup ship'],
  ['lightbulb.fill', IconBulb, 'lightbulb bulb tip hint insight'],
  ['trophy.fill', IconTrophy, 'trophy award win winner prize cup'],
  ['medal.fill', IconMedal, 'medal badge achievement'],
  ['crown.fill', IconCrown, 'crown premium king top'],
  ['list.number', IconListNumbers, 'ranking rank leaderboard podium'],
  ['hand.thumbsup.fill', IconThumbUp, 'thumbsup thumb recommend'],
  ['bag.fill', IconShoppingBag, 'bag shopping purchase'],
  ['cart.fill', IconShoppingCart, 'cart basket checkout'],
  ['storefront.fill', IconBuildingStore, 'shop store market retail'],
  ['gift.fill', IconGift, 'gift present'],
  ['shippingbox.fill', IconPackage, 'box package product'],
  ['truck.box.fill', IconTruck, 'delivery shipping truck'],
  ['ticket.fill', IconTicket, 'ticket tickets pass admission'],
  ['house.fill', IconHome, 'home house'],
  ['building.2.fill', IconBuilding, 'building buildings office company business'],
  ['building.2.crop.circle.fill', IconBuildingSkyscraper, 'city town urban downtown'],
  ['bed.double.fill', IconBed, 'bed hotel stay accommodation lodging'],
  ['sofa.fill', IconSofa, 'sofa couch furniture living'],
  ['briefcase.fill', IconBriefcase, 'briefcase work job career'],
  ['suitcase.fill', IconLuggage, 'suitcase luggage travel trip packing'],
  ['airplane', IconPlane, 'plane flight airplane airport fly'],
  ['bus.fill', IconBus, 'bus transit transport'],
  ['tram.fill', IconTrain, 'train tram metro subway rail'],
  ['fork.knife', IconToolsKitchen2, 'chef cook cooking recipe food meal restaurant dinner lunch'],
  ['cup.and.saucer.fill', IconCoffee, 'coffee tea cafe drink breakfast'],
  ['wineglass.fill', IconGlassFull, 'wine bar cocktail drinks'],
  ['phone.fill', IconPhone, 'phone call'],
  ['iphone', IconDeviceMobile, 'smartphone mobile iphone android'],
  ['laptopcomputer', IconDeviceLaptop, 'laptop computer macbook pc'],
  ['desktopcomputer', IconDeviceDesktop, 'monitor desktop screen display'],
  ['tv.fill', IconDeviceTv, 'tv television show series'],
  ['headphones', IconHeadphones, 'headphones audio listen podcast'],
  ['mic.fill', IconMicrophone, 'microphone mic voice record speak'],
  ['camera.fill', IconCamera, 'camera photo photography'],
  ['photo.fill', IconPhoto, 'image picture photos gallery'],
  ['film.fill', IconMovie, 'video movie film cinema'],
  ['play.fill', IconPlayerPlay, 'play start'],
  ['music.note', IconMusic, 'music song note'],
  ['gamecontroller.fill', IconDeviceGamepad2, 'game games gaming controller play'],
  ['paintpalette.fill', IconPalette, 'palette color colors design art'],
  ['pencil', IconPencil, 'pen write writing edit pencil'],
  ['envelope.fill', IconMail, 'mail email letter envelope message'],
  ['bubble.left.and.bubble.right.fill', IconMessages, 'chat conversation talk comment discuss'],
  ['tray.fill', IconInbox, 'inbox'],
  ['bell.fill', IconBell, 'bell notification notifications'],
  ['link', IconLink, 'link url'],
  ['doc.on.doc.fill', IconCopy, 'copy duplicate'],
  ['arrow.down.circle.fill', IconDownload, 'download save'],
  ['arrow.up.circle.fill', IconUpload, 'upload'],
  ['trash.fill', IconTrash, 'trash delete remove bin'],
  ['arrow.clockwise', IconRefresh, 'refresh reload sync repeat again'],
  ['line.3.horizontal.decrease.circle.fill', IconFilter, 'filter'],
  ['magnifyingglass', IconSearch, 'search find magnifier lookup'],
  ['bookmark.fill', IconBookmark, 'bookmark saved'],
  ['pin.fill', IconPin, 'pinned'],
  ['number', IconHash, 'hashtag number topic'],
  ['checklist', IconListCheck, 'checklist list tasks todo plan'],
  ['list.clipboard.fill', IconClipboardCheck, 'clipboard checkup survey form'],
  ['plus.forwardslash.minus', IconCalculator, 'calculator calculate math'],
  ['character.bubble.fill', IconLanguage, 'translate translation language languages'],
  ['eyeglasses', IconEyeglass, 'glasses review'],
  ['tshirt.fill', IconShirt, 'tshirt shirt clothes clothing fashion'],
  ['pawprint.fill', IconPaw, 'paw pet pets dog animal'],
  ['cat.fill', IconCat, 'cat'],
  ['party.popper.fill', IconConfetti, 'confetti party celebrate celebration'],
];
