import { Text, View } from 'react-native';

export const Test = ({ QuoteText, QuoteAuthor }: { QuoteText: string; QuoteAuthor: string }) => (
  <View>
    <Text>{QuoteText}</Text>
    <Text>-{QuoteAuthor}</Text>
  </View>
);
